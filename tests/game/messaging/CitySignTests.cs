using Tests.Game.City;

namespace Tests.Game.Messaging;

/// <summary>Tests the large signs that ask the player to enter a building.</summary>
public sealed class CitySignTests() : CityGameTest(SamplePlayerProgress.Middle)
{
    BuildingNotificationsTriggerComponent FindBadge(BuildingType type) =>
        World.Scenes.FindAll<BuildingNotificationsTriggerComponent>().Find(badge => badge.uiBuildingView?.buildingView.GetBuildingType() == type)!;

    [Fact]
    public void Large_badge_becomes_small_after_a_visit_until_more_items_arrive()
    {
        changesOnlyClientData = true;
        StartGame();
        WaitForCityAndClosePopups();
        RunSteps(120);
        Assert.InRange(LargeBadgeSelector.Find(World)!.LargeBadgeCount, 1, 3);
        var laundry = FindBadge(BuildingType.CLEANING);
        Assert.Equal(NotificationIndicatorType.EXCLAMATION, laundry.LargeBadgeType);
        for (var visit = 0; visit < 2; visit++)
        {
            laundry.EnterBuilding();
            RunUntil(() => World.Scenes.Find<CleaningController>() is { Object.IsActiveInHierarchy: true });
            RunSteps(120);
            GoBack();
            RunUntil(static () => IsCityIdle);
            RunSteps(30);
            Assert.Equal((true, NotificationIndicatorType.NONE), (laundry.notificationIsActive, laundry.LargeBadgeType));
            Player.playerInventory.itemsData.Add(Player.playerInventory.itemsData.Find(static item => item.state == ItemState.DIRTY)!);
            laundry.ForceUpdateNotification();
            Assert.Equal(NotificationIndicatorType.EXCLAMATION, laundry.LargeBadgeType);
        }
    }

    [Fact]
    public void Visiting_one_statue_does_not_hide_the_badge_of_another_statue()
    {
        changesOnlyClientData = true;
        string[] collectionIds = ["garage_band", "opera_night"];
        StartInCityWith(state =>
        {
            foreach (var (square, collectionId) in state.playerCity.buildingsData.Where(static building => building.buildingType == BuildingType.STATUE_SQUARE)
                .Zip(collectionIds))
            {
                (square.cityBuildingStatus, square.endDateTime) = (BuildingStatus.NORMAL, Clock.GetUtcNow().UtcDateTime.AddDays(1));
                state.playerCity.statueSquareData.Add(new() { placementBuildingId = square.playerBuildingId, statueConfigId = collectionId, level = 1 });
            }
        });
        var squares = World.Scenes.FindAll<SquareStatueBuildingView>().FindAll(static view => view.squareStatueSaveData is not null);
        squares[0].squareStatueSaveData!.level = 2;
        Earn();
        squares[0].EnterDirectly();
        RunSteps(120);
        for (var steps = 0; !IsCityIdle; steps++)
        {
            Assert.True(steps < 5);
            GoBack();
        }
        Earn();
        var other = World.Scenes.FindAll<BuildingNotificationsTriggerComponent>().Find(badge => badge.uiBuildingView?.buildingView == squares[1])!;
        other.ForceUpdateNotification();
        Assert.Equal(NotificationIndicatorType.EXCLAMATION, other.LargeBadgeType);

        void Earn() => DataContainers.Get<RuntimeCollectionsScriptable>().CurrentData
            .GetCollectionSaveByCollectionId(squares[1].squareStatueSaveData!.statueConfigId)!.timesCompleted = 2;
    }

    [Fact]
    public void Each_large_badge_stays_visible_and_tappable_when_the_camera_moves()
    {
        StartInCity();
        RunSteps(180);
        var range = DataContainers.Get<SettingsCityBuildingMapScriptable>().Data.cityBaseCameraConfig.minMaxZoom;
        var placesOfArrows = new HashSet<int>();
        // allows one more sign than usual, because the gift in the city has the lowest priority
        World.Scenes.Find<NotificationIndicatorController>()!.maxNumberOfNotifications++;
        var arrowsToGift = new HashSet<bool>();
        foreach (var zoom in (float[])[range.Y, 95, 60, range.X])
        {
            Send(new TriggerCameraFocusZoom(zoom));
            RunSteps(240);
            Look(zoom);
        }
        // looks at the signs from the four edges of the city, where they must move to other positions
        foreach (var lot in (LotView[])[City.LotsView.MinBy(static lot => lot.Object.Position.X)!, City.LotsView.MaxBy(static lot => lot.Object.Position.X)!,
            City.LotsView.MinBy(static lot => lot.Object.Position.Z)!, City.LotsView.MaxBy(static lot => lot.Object.Position.Z)!])
        {
            HelperCore.GoToTarget(lot.Object);
            RunSteps(240);
            Look(range.X);
        }
        Assert.True(placesOfArrows.Count > 1 && arrowsToGift.Count > 1, "the camera position never changes which arrows are shown");

        void Look(float zoom)
        {
            var discs = World.Scenes.FindAll<BuildingNotificationsTriggerComponent>()
                .ConvertAll(static badge => badge.LargeBadgeButton).FindAll(static disc => disc is { Object.IsActiveInHierarchy: true });
            var arrows = World.Scenes.FindAll<NotificationIndicator>()
                .FindAll(static arrow => arrow.Type != NotificationIndicatorType.CITY_REWARD_VIDEO).ConvertAll(static arrow => arrow.PictureButton);
            Assert.Equal((zoom, LargeBadgeSelector.Find(World)!.LargeBadgeCount), (zoom, discs.Count + arrows.Count));
            Assert.All(discs.Concat(arrows), disc => Assert.True(disc!.CanBeTapped, $"something lies over {disc.Rect.WorldBounds} at {zoom}"));
            placesOfArrows.Add(arrows.Count);
            var toGift = World.Scenes.FindAll<NotificationIndicator>().Exists(static arrow => arrow.Type == NotificationIndicatorType.CITY_REWARD_VIDEO);
            arrowsToGift.Add(toGift);
            Assert.NotEqual(toGift, World.Scenes.Find<RewardedVideoCityObjView>()!.RewardSign!.IsActiveInHierarchy);
        }
    }

    [Fact]
    public void Building_badges_do_not_overlap_the_countdown_of_an_upgrade()
    {
        StartInCity();
        RunSteps(120);
        // starts an upgrade at a building with a sign, which must make room for the countdown
        var caller = World.Scenes.FindAll<BuildingNotificationsTriggerComponent>()
            .Find(static badge => badge.LargeBadgeButton is { Object.IsActiveInHierarchy: true })!;
        var (now, record) = (GameTimeController.GetServerCurrentTime(), caller.uiBuildingView!.buildingView.buildingSaveData!);
        (record.endDateTime, record.collectDataStartTime) = (now.AddHours(1), now);
        caller.uiBuildingView.buildingView.SetResponseUpgradeBuilding(record);
        var college = City.GetBuildingViewByType(BuildingType.COLLEGE)!;
        OpenUpgradePopup(college);
        var whispers = World.Scenes.Find<FloatingSignCanvas>()!.Object.GetAllInBranch<Button>()
            .FindAll(static button => button.Object is { Name: "whisper", IsActiveInHierarchy: true });
        college.buildingSaveData!.endDateTime = GameTimeController.GetServerCurrentTime().AddHours(1);
        college.SetResponseUpgradeBuilding(college.buildingSaveData);
        RunSteps(30);
        var clock = World.Scenes.FindAll<UIBuildingView>().Find(view => view.buildingView == college)!.timer!.Rect.WorldBounds;
        Assert.Contains(whispers, whisper => MathF.Abs(whisper.Rect.WorldBounds.Centre.X - clock.Centre.X) < 1);
        Assert.DoesNotContain(whispers, whisper => whisper.Rect.WorldBounds.Overlaps(clock));
        Assert.False(caller.LargeBadgeButton!.Rect.WorldBounds.Overlaps(caller.uiBuildingView!.timer!.Rect.WorldBounds));
    }

    [Fact]
    public void Mission_badge_for_a_new_house_appears_on_a_free_lot()
    {
        changesOnlyClientData = true;
        StartInCity();
        var mission = Player.playerMission;
        (mission.chapterOrder, mission.missionOrder, mission.type, mission.@params) = (2, 1, MissionType.OWN_DECORATION_X_AMOUNT_Y, ["001_renthouse_v_1"]);
        (mission.status, mission.progress, mission.goal) = (MissionStatus.ONGOING, 0, 2);
        Send(new OnPlayerMissionChange(mission));
        RunSteps(60);
        var face = World.Scenes.FindObject("where to build")!.Get<MissionNotificationComponent>()!;
        Assert.True(face.centerNotification!.hasEntered);
        Assert.Contains(DataContainers.Get<DatabaseLotsScriptable>().RecordContainers,
            lot => !Player.playerCity.CheckLotIsInUse(lot.Data.id) && City.GetLotView(lot.Data.id)?.Object.Position == face.Object.Position);
        mission.progress = 2;
        Send(new OnPlayerMissionChange(mission));
        Assert.False(face.centerNotification.hasEntered);
    }

    [Fact]
    public void Mission_badge_moves_aside_for_income_and_finished_upgrades()
    {
        changesOnlyClientData = true;
        StartInCityWith(static state =>
        {
            // without items, no other badges appear at these buildings
            state.playerInventory.itemsData.Clear();
            var now = GameTimeController.GetServerCurrentTime();
            var (shop, laundry) = (state.playerCity.GetBuildingSaveData(BuildingType.PAWNSHOP)!, state.playerCity.GetBuildingSaveData(BuildingType.CLEANING)!);
            (shop.collectDataStartTime, shop.endDateTime) = (now.AddHours(-3), null);
            (laundry.level, laundry.minorLevel, laundry.endDateTime) = (2, 4, now.AddMinutes(-1));
        });
        var mission = Player.playerMission;
        foreach (var type in (BuildingType[])[BuildingType.PAWNSHOP, BuildingType.CLEANING])
        {
            var building = City.GetBuildingViewByType(type)!;
            (mission.chapterOrder, mission.type, mission.@params) = (2, MissionType.UPGRADE_BUILDING_X_TO_LEVEL_Y, [building.GetBuildingConfigId()]);
            (mission.status, mission.progress, mission.goal) = (MissionStatus.ONGOING, 0, 9);
            Send(new OnPlayerMissionChange(mission));
            RunSteps(60);
            var face = building.uIBuildingView!.Object.Get<MissionNotificationComponent>()!;
            Assert.Equal((type, false, true), (type, face.centerNotification!.hasEntered, face.sideNotification!.hasEntered));
        }
    }

    [Fact]
    public void Visited_city_shows_a_large_badge_only_for_an_unseen_gallery()
    {
        StartInCity();
        Player.playerWallet.busTicket = 3;
        VisitOtherCity();
        Assert.Equal((1, NotificationIndicatorType.EXCLAMATION),
            (LargeBadgeSelector.Find(World)!.LargeBadgeCount, FindBadge(BuildingType.GALLERY).LargeBadgeType));
        FindBadge(BuildingType.GALLERY).EnterBuilding();
        WaitForPage(GalleryPageNames.VisitedGallery);
        RunSteps(60);
        GoBack();
        RunUntil(static () => City.isCityLoaded && Pages.currentPage == CityPages.VisitedCity);
        RunSteps(120);
        Assert.Equal(0, LargeBadgeSelector.Find(World)!.LargeBadgeCount);
    }

    [Fact]
    public void Only_one_broken_building_shows_a_large_repair_sign()
    {
        StartInCityWith(static state =>
        {
            state.playerWallet.sc = 1_000_000;
            state.playerInventory.itemsData.Clear();
            foreach (var building in state.playerCity.buildingsData
                .Where(static savedBuilding => savedBuilding.buildingType is BuildingType.COLLEGE or BuildingType.CLEANING or BuildingType.DUMPSTER))
                (building.cityBuildingStatus, building.endDateTime) = (BuildingStatus.BROKEN, null);
        });
        RunSteps(60);
        var pins = World.Scenes.Find<FloatingSignCanvas>()!.Object.GetAllInBranch<Button>()
            .FindAll(static button => button.Object is { Parent.Name: "broken", IsActiveInHierarchy: true })
            .ConvertAll(static pin => pin.Rect.Width).Order().ToArray();
        Assert.True(pins is [var whisper, .., var call] && whisper < call && pins.Count(width => width == call) == 1, string.Join(' ', pins));
    }

    [Fact]
    public void OnCityBadgesCleared_is_sent_once_when_no_large_badge_is_left()
    {
        changesOnlyClientData = true;
        StartGame();
        WaitForCityAndClosePopups();
        RunSteps(120);
        var silences = 0;
        EventManager.Instance.AddListener<OnCityBadgesCleared>(_ => silences++);
        Player.playerInventory.itemsData.Clear();
        foreach (var badge in World.Scenes.FindAll<BuildingNotificationsTriggerComponent>())
        {
            DataContainers.Get<RuntimePawnshopScriptable>().Data.playerPawnshop!.pawnshopSlots = [];
            DataContainers.Get<RuntimeFleaMarketScriptable>().Data.playerFleaMarketData?.slots.Clear();
            DataContainers.Get<RuntimeDumpsterScriptable>().Data.rewards = null;
            DataContainers.Get<RuntimeGlobalMarketScriptable>().Data.globalMarketSlots = [];
            DataContainers.Get<RuntimeCleaningScriptable>().Data.slots.Clear();
            badge.ForceUpdateNotification();
        }
        RunSteps(30);
        Assert.Equal((0, 1), (LargeBadgeSelector.Find(World)!.LargeBadgeCount, silences));
    }
}
