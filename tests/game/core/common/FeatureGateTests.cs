namespace Tests.Game.Core.Common;

public sealed class FeatureGateTests : WorldTest
{
    [Fact]
    public void Tutorial_checks_report_the_current_stage_its_version_and_completed_stages()
    {
        // a new player has no tutorial yet
        Assert.False(HelperCore.HasTutorial());

        // the player has completed the tutorial of the first auction
        var tutorials = GameData.Player.playerTutorials;
        tutorials.tutorialStages = [new() { tutorialStage = TutorialStageType.FirstAuction, hasComplete = true }];
        Assert.True(HelperCore.CheckTutorialHasCompleted(TutorialStageType.FirstAuction));

        // the player is now in the tutorial of the pawnshop, but hasn't completed it
        tutorials.currentTutorial = TutorialStageType.Pawnshop;
        Assert.True(HelperCore.CheckTutorial(TutorialStageType.Pawnshop));
        Assert.False(HelperCore.CheckTutorialHasCompleted(TutorialStageType.Pawnshop));

        // the settings say that this tutorial is used in its second version; NONE stands for any version
        GameData.Get<SettingsTutorialsConfigScriptable>().Data =
            new() { tutorials = [new() { id = TutorialStageType.Pawnshop, version = TutorialVersionType.V2 }] };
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

    /// <param name="expectedName">The name that the toggle should have. If it has another name, the expected toggle was removed from the game.</param>
    /// <param name="isEnabled">Whether the component must treat the feature as enabled.</param>
    [Theory]
    [InlineData(FeatureToggle.SOFT_RESET, "SOFT_RESET", true, true)]
    [InlineData(FeatureToggle.SOFT_RESET, "REMOVED_TOGGLE", false, true)]
    [InlineData(FeatureToggle.IAP_LOADING, "IAP_LOADING", false, false)]
    public void Feature_toggle_shows_its_objects_and_a_removed_toggle_counts_as_enabled(
        FeatureToggle toggle, string expectedName, bool isEnabledByServer, bool isEnabled)
    {
        GameData.Get<SettingsFeatureTogglesScriptable>().Data = new() { features = isEnabledByServer ? [new() { id = toggle, enabled = true }] : [] };

        // the component shows one object if the feature is enabled, and the other one if it isn't
        var shownIfEnabled = new SceneObject("shown");
        var hiddenIfEnabled = new SceneObject("hidden");
        new SceneObject("toggle").Add<FeatureToggleComponent>(component =>
        {
            component.featureToggle = toggle;
            component.featureName = expectedName;
            component.showIfEnabled.gameObjects = [shownIfEnabled];
            component.hideIfEnabled.gameObjects = [hiddenIfEnabled];
        });
        Assert.Equal(isEnabled, shownIfEnabled.IsActiveSelf);
        Assert.Equal(!isEnabled, hiddenIfEnabled.IsActiveSelf);
    }

    [Fact]
    public void A_camera_frames_an_item_by_its_size()
    {
        var itemCentre = new Vector3(0, 1, 0);
        var itemSize = new Vector3(1, 2, 6);
        var item = new SceneObject("item").Add<ItemView>();
        item.Object.Add<BoxCollider>(box =>
        {
            box.Centre = itemCentre;
            box.Size = itemSize;
        });
        Assert.Equal(itemSize, HelperCore.GetItemSizes(item.Object));

        // a close view must show a radius as long as the mean of the item's sides
        var meanSide = (itemSize.X + itemSize.Y + itemSize.Z) / 3;
        var camera = new SceneObject("camera").Add<VirtualCamera>();
        var closeTarget = PointCameraAt(item, camera, shownPart: 0);
        Assert.Equal(meanSide, closeTarget.Radius);
        Assert.Equal(itemCentre.Y, closeTarget.Object.Position.Y);

        // a view of the whole item must show a radius as long as its longest side; it must use the same target object
        var longestSide = itemSize.Z;
        var wideTarget = PointCameraAt(item, camera, shownPart: 2);
        Assert.Equal(longestSide, wideTarget.Radius);
        Assert.Equal(closeTarget.Object, wideTarget.Object);
    }

    /// <param name="shownPart">How much of the item the camera shows, from 0 for a close view to 1 for the whole item. Higher numbers count as 1.</param>
    static CameraTarget PointCameraAt(ItemView item, VirtualCamera camera, float shownPart)
    {
        HelperCore.AdjustCameraItemTarget(item, camera, favorMedianPercentage: shownPart);
        return Assert.Single(camera.GroupTargets);
    }

    [Fact]
    public void Camera_ignores_parts_that_stick_out_of_an_assembled_vehicle()
    {
        var library = CreateVehicleModels();
        var vehicle = new SceneObject("frame").Add<AssembledItemView>();
        AddModel("wing", objectName: "wing");
        var body = AddModel("body", objectName: "Main_Chassis");
        var camera = new SceneObject("camera").Add<VirtualCamera>();

        // the body is found by the name of its object
        AssertCameraShowsOnlyBody();

        // without this name, it is found by the collider of the vehicle
        vehicle.mainCollider = body.Object.Add<BoxCollider>();
        body.Object.Name = "renamed";
        AssertCameraShowsOnlyBody();

        ModelView AddModel(string modelName, string objectName) => new SceneObject(objectName, vehicle.Object).Add<ModelView>(view =>
        {
            view.Library = library;
            view.ModelName = modelName;
        });

        void AssertCameraShowsOnlyBody()
        {
            // the camera shows a radius as long as the longest side, which would be that of the wing otherwise
            const float WholeVehicle = 1;
            HelperCore.AdjustCameraFrameTarget(vehicle, camera, favorMedianPercentage: WholeVehicle);
            var shownRadius = Assert.Single(camera.GroupTargets).Radius;
            Assert.Equal(BodyLength, shownRadius, 0.01f);
        }
    }

    /// <summary>The length of the vehicle's body in <see cref="CreateVehicleModels"/>, in metres.</summary>
    const float BodyLength = 4;

    /// <summary>Returns the models of a vehicle's body, and of a wing that is much wider than the body is long.</summary>
    static ModelLibrary CreateVehicleModels()
    {
        var library = new ModelLibrary();
        library.AddModels("test", $"""
            model body
              colours body=FFFFFF
              box body 2 1 {BodyLength}
            model wing
              colours body=FFFFFF
              box body 20 1 1
            """);
        return library;
    }
}
