namespace Tests.Game.Core.Common;

public sealed class FeatureGateTests : WorldTest
{
    [Fact]
    public void Tutorial_checks_report_the_current_stage_its_version_and_completed_stages()
    {
        Assert.False(HelperCore.HasTutorial());

        // the player has completed the first auction, and is in the second version of the pawnshop tutorial
        var tutorials = GameData.Player.playerTutorials;
        tutorials.currentTutorial = TutorialStageType.Pawnshop;
        tutorials.tutorialStages = [new() { tutorialStage = TutorialStageType.FirstAuction, hasComplete = true }];
        GameData.Get<SettingsTutorialsConfigScriptable>().Data =
            new() { tutorials = [new() { id = TutorialStageType.Pawnshop, version = TutorialVersionType.V2 }] };

        Assert.True(HelperCore.CheckTutorial(TutorialStageType.Pawnshop));
        Assert.True(HelperCore.CheckTutorialHasCompleted(TutorialStageType.FirstAuction));
        Assert.False(HelperCore.CheckTutorialHasCompleted(TutorialStageType.Pawnshop));

        // NONE stands for any version
        Assert.True(HelperCore.CheckTutorialVersion(TutorialStageType.Pawnshop, TutorialVersionType.NONE));
        Assert.True(HelperCore.CheckTutorialVersion(TutorialStageType.Pawnshop, TutorialVersionType.V2));
        Assert.False(HelperCore.CheckTutorialVersion(TutorialStageType.Pawnshop, TutorialVersionType.V1));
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
        // the server enables only the feature SOFT_RESET; SOMETHING_OLD is the name of a toggle that was removed
        var isEnabledByServer = featureName == "SOFT_RESET";
        GameData.Get<SettingsFeatureTogglesScriptable>().Data = new() { features = isEnabledByServer ? [new() { id = toggle, enabled = true }] : [] };

        var shown = new SceneObject("shown");
        var hidden = new SceneObject("hidden");
        new SceneObject("toggle").Add<FeatureToggleComponent>(component =>
        {
            component.featureToggle = toggle;
            component.featureName = featureName;
            component.showIfEnabled.gameObjects = [shown];
            component.hideIfEnabled.gameObjects = [hidden];
        });
        Assert.Equal(isEnabled, shown.IsActiveSelf);
        Assert.Equal(!isEnabled, hidden.IsActiveSelf);
    }

    [Fact]
    public void A_camera_frames_an_item_by_its_size()
    {
        var itemSize = new Vector3(1, 2, 6);
        var item = new SceneObject("item").Add<ItemView>();
        item.Object.Add<BoxCollider>(box =>
        {
            box.Centre = new(0, 1, 0);
            box.Size = itemSize;
        });
        Assert.Equal(itemSize, HelperCore.GetItemSizes(item.Object));

        // the camera must look at the item's centre; with the value 0, the radius is the mean of the three sides, (1 + 2 + 6) / 3
        var camera = new SceneObject("camera").Add<VirtualCamera>();
        HelperCore.AdjustCameraItemTarget(item, camera, favorMedianPercentage: 0);
        var target = Assert.Single(camera.GroupTargets);
        Assert.Equal(3f, target.Radius);
        Assert.Equal(1f, target.Object.Position.Y);

        // with the value 1 or more, the radius is the longest side; the camera must keep its target object
        HelperCore.AdjustCameraItemTarget(item, camera, favorMedianPercentage: 2);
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
        AddModel("wing", objectName: "wing");
        var body = AddModel("body", objectName: "Main_Chassis");

        // the vehicle's body is found by the name of its object; the radius is its longest side of 4 metres, and not the wing's 20
        var camera = new SceneObject("camera").Add<VirtualCamera>();
        HelperCore.AdjustCameraFrameTarget(frame, camera, favorMedianPercentage: 1);
        Assert.Equal(4, camera.GroupTargets[0].Radius, 0.01f);

        // without this name, its collider is used
        frame.mainCollider = body.Object.Add<BoxCollider>();
        body.Object.Name = "renamed";
        HelperCore.AdjustCameraFrameTarget(frame, camera, favorMedianPercentage: 1);
        Assert.Equal(4, Assert.Single(camera.GroupTargets).Radius, 0.01f);

        ModelView AddModel(string modelName, string objectName) => new SceneObject(objectName, frame.Object).Add<ModelView>(view =>
        {
            view.Library = library;
            view.ModelName = modelName;
        });
    }
}
