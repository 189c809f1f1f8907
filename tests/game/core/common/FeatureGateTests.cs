namespace Tests.Game.Core.Common;

public sealed class FeatureGateTests : WorldTest
{
    [Fact]
    public void Tutorial_checks_report_the_current_stage_its_version_and_completed_stages()
    {
        var tutorials = GameData.Player.playerTutorials;
        Assert.False(HelperCore.HasTutorial());
        tutorials.currentTutorial = TutorialStageType.Pawnshop;
        tutorials.tutorialStages = [new() { tutorialStage = TutorialStageType.FirstAuction, hasComplete = true }];
        GameData.Get<SettingsTutorialsConfigScriptable>().Data =
            new() { tutorials = [new() { id = TutorialStageType.Pawnshop, version = TutorialVersionType.V2 }] };
        Assert.True(HelperCore.CheckTutorial(TutorialStageType.Pawnshop) && HelperCore.CheckTutorialHasCompleted(TutorialStageType.FirstAuction));
        Assert.False(HelperCore.CheckTutorialHasCompleted(TutorialStageType.Pawnshop));
        Assert.Equal([true, true, false], new[] { TutorialVersionType.NONE, TutorialVersionType.V2, TutorialVersionType.V1 }
            .Select(static version => HelperCore.CheckTutorialVersion(TutorialStageType.Pawnshop, version)));
    }

    [Theory]
    [InlineData("assemble_path", MissionNotificationLocation.ASSEMBLE_VEHICLE)]
    [InlineData("assemble_watercraft_path", MissionNotificationLocation.ASSEMBLE_WATERCRAFT)]
    [InlineData("gallery_path", MissionNotificationLocation.GALLERY)]
    [InlineData("repairshop_path", MissionNotificationLocation.REPAIR)]
    public void Each_building_maps_to_its_mission_notification_location(string path, MissionNotificationLocation expected) =>
        Assert.Equal(expected, HelperCore.BuildingTypeToMissionLocation(GameData.Get<DatabaseBuildingsScriptable>().GetBuildingPathById(path)!));

    [Theory]
    [InlineData(FeatureToggle.SOFT_RESET, "SOFT_RESET", true)]
    [InlineData(FeatureToggle.SOFT_RESET, "SOMETHING_OLD", true)]
    [InlineData(FeatureToggle.IAP_LOADING, "IAP_LOADING", false)]
    public void Feature_toggle_shows_its_objects_and_a_removed_toggle_counts_as_enabled(FeatureToggle toggle, string featureName, bool isEnabled)
    {
        GameData.Get<SettingsFeatureTogglesScriptable>().Data =
            new() { features = featureName == "SOFT_RESET" ? [new() { id = toggle, enabled = true }] : [] };
        var shown = new SceneObject("shown");
        var hidden = new SceneObject("hidden");
        new SceneObject("toggle").Add<FeatureToggleComponent>(component =>
        {
            component.featureToggle = toggle;
            component.featureName = featureName;
            (component.showIfEnabled, component.hideIfEnabled) = (new() { gameObjects = [shown] }, new() { gameObjects = [hidden] });
        });
        Assert.Equal(isEnabled, shown.IsActiveSelf);
        Assert.Equal(!isEnabled, hidden.IsActiveSelf);
    }

    [Fact]
    public void A_camera_frames_an_item_by_its_size()
    {
        var item = new SceneObject("item").Add<ItemView>();
        item.Object.Add<BoxCollider>(static box => (box.Centre, box.Size) = (new(0, 1, 0), new(1, 2, 6)));
        var camera = new SceneObject("camera").Add<VirtualCamera>();
        Assert.Equal(new(1, 2, 6), HelperCore.GetItemSizes(item.Object));
        HelperCore.AdjustCameraItemTarget(item, camera, 0);
        var target = Assert.Single(camera.GroupTargets);
        Assert.Equal(3f, target.Radius);
        Assert.Equal(1f, target.Object.Position.Y);
        HelperCore.AdjustCameraItemTarget(item, camera, 2);
        Assert.Equal(target.Object, camera.GroupTargets[0].Object);
        Assert.Equal(6f, camera.GroupTargets[0].Radius);
    }

    [Fact]
    public void Camera_ignores_parts_that_stick_out_of_an_assembled_vehicle()
    {
        var library = new ModelLibrary();
        library.AddModels("test", """
            model body
              colours body=FFFFFF
              box body 2 1 4
            model wing
              colours body=FFFFFF
              box body 20 1 1
            """);
        var frame = new SceneObject("frame").Add<AssembledItemView>();
        new SceneObject("wing", frame.Object).Add<ModelView>(view => (view.Library, view.ModelName) = (library, "wing"));
        var body = new SceneObject("Main_Chassis", frame.Object).Add<ModelView>(view => (view.Library, view.ModelName) = (library, "body"));
        var camera = new SceneObject("camera").Add<VirtualCamera>();
        HelperCore.AdjustCameraFrameTarget(frame, camera, 1);
        Assert.Equal(4, camera.GroupTargets[0].Radius, 0.01f);
        frame.mainCollider = body.Object.Add<BoxCollider>();
        body.Object.Name = "renamed";
        HelperCore.AdjustCameraFrameTarget(frame, camera, 1);
        Assert.Equal(4, Assert.Single(camera.GroupTargets).Radius, 0.01f);
    }
}
