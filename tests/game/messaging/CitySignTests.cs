using Tests.Game.City;

namespace Tests.Game.Messaging;

/// <summary>Tests the badges and signs above the buildings of the city. Large badges ask the player to enter a building.</summary>
public sealed class CitySignTests() : CityGameTest(SamplePlayerProgress.Middle)
{
    BuildingNotificationsTriggerComponent FindBadge(BuildingType type) =>
        World.Scenes.FindAll<BuildingNotificationsTriggerComponent>().Find(badge => badge.uiBuildingView?.buildingView.GetBuildingType() == type)!;

    int LargeBadgeCount => LargeBadgeSelector.Find(World)!.LargeBadgeCount;

    [Fact]
    public void Large_badge_becomes_small_after_a_visit_until_more_items_arrive()
    {
        changesOnlyClientData = true; // the server doesn't know the items that this test adds
        StartGame();
        WaitForCityAndClosePopups();
        RunSeconds(2);

        // at first, the laundry must have a large badge
        Assert.InRange(LargeBadgeCount, 1, 3);
        var laundryBadge = FindBadge(BuildingType.CLEANING);
        Assert.Equal(NotificationIndicatorType.EXCLAMATION, laundryBadge.LargeBadgeType);

        for (var visits = 0; visits < 2; visits++)
        {
            // after a visit in which the player cleans nothing, there must still be a badge, but no large one
            VisitLaundry(laundryBadge);
            Assert.True(laundryBadge.notificationIsActive);
            Assert.Equal(NotificationIndicatorType.NONE, laundryBadge.LargeBadgeType);

            // one more dirty item must make the badge large again
            AddDirtyItem();
            laundryBadge.ForceUpdateNotification();
            Assert.Equal(NotificationIndicatorType.EXCLAMATION, laundryBadge.LargeBadgeType);
        }
    }

    /// <summary>Enters the laundry through its badge, and returns to the city.</summary>
    void VisitLaundry(BuildingNotificationsTriggerComponent badge)
    {
        badge.EnterBuilding();
        RunUntil(() => World.Scenes.Find<CleaningController>() is { Object.IsActiveInHierarchy: true });
        RunSeconds(2);
        GoBackToCity();
        RunSeconds(0.5f);
    }

    /// <summary>Adds a dirty item of the player to the storage a second time.</summary>
    static void AddDirtyItem()
    {
        var storedItems = Player.playerInventory.itemsData;
        storedItems.Add(storedItems.Find(static item => item.state == ItemState.DIRTY)!);
    }

    [Fact]
    public void Visiting_one_statue_does_not_hide_the_badge_of_another_statue()
    {
        changesOnlyClientData = true; // the server doesn't know the changed collection and statue
        StartInCityWith(PlaceTwoStatues);
        var squares = World.Scenes.FindAll<SquareStatueBuildingView>().FindAll(static view => view.squareStatueSaveData is not null);
        var visitedSquare = squares[0];
        var otherSquare = squares[1];

        // only the other statue can be upgraded to level 2, because its collection was completed twice
        var collections = GameData.Collections;
        collections.GetCollectionSaveByCollectionId(otherSquare.squareStatueSaveData!.statueConfigId)!.timesCompleted = 2;
        visitedSquare.squareStatueSaveData!.level = 2;

        // after a visit to the first statue, the other one must still have its large badge
        VisitStatue(visitedSquare);
        var otherBadge = World.Scenes.FindAll<BuildingNotificationsTriggerComponent>()
            .Find(badge => badge.uiBuildingView?.buildingView == otherSquare)!;
        otherBadge.ForceUpdateNotification();
        Assert.Equal(NotificationIndicatorType.EXCLAMATION, otherBadge.LargeBadgeType);
    }

    /// <summary>Places a statue at level 1 on each of the first two squares. Its net worth can be collected the next day.</summary>
    void PlaceTwoStatues(PlayerData player)
    {
        string[] collectionIds = ["garage_band", "opera_night"];
        var squares = player.playerCity.buildingsData.Where(static building => building.buildingType == BuildingType.STATUE_SQUARE);
        foreach (var (square, collectionId) in squares.Zip(collectionIds))
        {
            square.cityBuildingStatus = BuildingStatus.NORMAL;
            square.endDateTime = Clock.GetUtcNow().UtcDateTime.AddDays(1);
            player.playerCity.statueSquareData.Add(new() { placementBuildingId = square.playerBuildingId, statueConfigId = collectionId, level = 1 });
        }
    }

    /// <summary>Enters a statue's square, and returns to the city with the back key.</summary>
    void VisitStatue(SquareStatueBuildingView square)
    {
        square.EnterDirectly();
        RunSeconds(2);
        for (var pages = 0; !IsCityIdle; pages++)
        {
            Assert.True(pages < 5, $"no way back from the page {Pages.currentPage}");
            GoBack();
        }
    }

    [Fact]
    public void Each_large_badge_stays_visible_and_tappable_when_the_camera_moves()
    {
        StartInCity();
        RunSeconds(3);

        // allows one more arrow than usual, because the gift in the city has the lowest priority
        World.Scenes.Find<NotificationIndicatorController>()!.maxNumberOfNotifications++;

        // the different results of CheckSigns at the camera positions
        var arrowCounts = new HashSet<int>();
        var giftArrowStates = new HashSet<bool>();

        // moves the camera from far away to close by
        var zoomRange = GameData.Get<SettingsCityBuildingMapScriptable>().Data.cityBaseCameraConfig.minMaxZoom;
        foreach (var zoom in (float[])[zoomRange.Y, 95, 60, zoomRange.X])
        {
            Send(new TriggerCameraFocusZoom(zoom));
            RunSeconds(4);
            CheckSigns($"at zoom {zoom}");
        }

        // at the four edges of the city, most badges are outside the screen, and arrows must point to them
        foreach (var lot in FindOutermostLots())
        {
            HelperCore.GoToTarget(lot.Object);
            RunSeconds(4);
            CheckSigns($"at the lot {lot.Object.Name}");
        }

        // without different arrows, the camera positions above would test nothing
        Assert.True(arrowCounts.Count > 1, "the camera position never changes which arrows are shown");
        Assert.True(giftArrowStates.Count > 1, "the camera position never changes whether an arrow points to the gift");

        void CheckSigns(string positionText)
        {
            arrowCounts.Add(CheckLargeBadges(positionText));
            giftArrowStates.Add(CheckGift());
        }
    }

    /// <summary>Returns the lot at each of the four edges of the city.</summary>
    static LotView[] FindOutermostLots()
    {
        var lots = City.LotsView;
        return
        [
            lots.MinBy(static lot => lot.Object.Position.X)!,
            lots.MaxBy(static lot => lot.Object.Position.X)!,
            lots.MinBy(static lot => lot.Object.Position.Z)!,
            lots.MaxBy(static lot => lot.Object.Position.Z)!,
        ];
    }

    /// <summary>
    /// Checks that each large badge is at its building, or replaced by an arrow at the edge of the screen, and that the player can tap the badge or the arrow.
    /// </summary>
    /// <returns>The number of arrows.</returns>
    int CheckLargeBadges(string positionText)
    {
        var badgeButtons = World.Scenes.FindAll<BuildingNotificationsTriggerComponent>()
            .ConvertAll(static badge => badge.LargeBadgeButton).FindAll(static button => button is { Object.IsActiveInHierarchy: true });

        // the arrow that points to the gift replaces no badge
        var arrowButtons = World.Scenes.FindAll<NotificationIndicator>()
            .FindAll(static arrow => arrow.Type != NotificationIndicatorType.CITY_REWARD_VIDEO)
            .ConvertAll(static arrow => arrow.PictureButton);

        var shownCount = badgeButtons.Count + arrowButtons.Count;
        Assert.True(LargeBadgeCount == shownCount, $"{shownCount} of {LargeBadgeCount} large badges are shown {positionText}");
        Assert.All(badgeButtons.Concat(arrowButtons),
            button => Assert.True(button!.CanBeTapped, $"something lies over {button.Rect.WorldBounds} {positionText}"));
        return arrowButtons.Count;
    }

    /// <summary>Checks that the gift in the city has either its own sign, or an arrow that points to it. Returns true if it is the arrow.</summary>
    bool CheckGift()
    {
        var hasArrow = World.Scenes.FindAll<NotificationIndicator>().Exists(static arrow => arrow.Type == NotificationIndicatorType.CITY_REWARD_VIDEO);
        var hasSign = World.Scenes.Find<RewardedVideoCityObjView>()!.RewardSign!.IsActiveInHierarchy;
        Assert.NotEqual(hasArrow, hasSign);
        return hasArrow;
    }

    [Fact]
    public void Building_badges_do_not_overlap_the_countdown_of_an_upgrade()
    {
        StartInCity();
        RunSeconds(2);

        // starts an upgrade at a building with a large badge
        var largeBadge = World.Scenes.FindAll<BuildingNotificationsTriggerComponent>()
            .Find(static badge => badge.LargeBadgeButton is { Object.IsActiveInHierarchy: true })!;
        var buildingWithLargeBadge = largeBadge.uiBuildingView!.buildingView;
        RemoveIncome(buildingWithLargeBadge);
        StartUpgrade(buildingWithLargeBadge);

        // starts an upgrade at the college, too. Its small badge is only visible when the upgrade popup has moved the camera there
        var college = City.GetBuildingViewByType(BuildingType.COLLEGE)!;
        OpenUpgradePopup(college);
        var smallBadges = World.Scenes.Find<FloatingSignCanvas>()!.Object.GetAllInBranch<Button>()
            .FindAll(static button => button.Object is { Name: "small badge", IsActiveInHierarchy: true });
        StartUpgrade(college);
        RunSeconds(0.5f);

        // the small badge must be exactly above the countdown of the college
        var countdown = GetCountdownArea(college);
        Assert.Contains(smallBadges, badge => MathF.Abs(badge.Rect.WorldBounds.Centre.X - countdown.Centre.X) < 1);
        Assert.DoesNotContain(smallBadges, badge => badge.Rect.WorldBounds.Overlaps(countdown));

        // the large badge must not cover the countdown of its building
        Assert.False(largeBadge.LargeBadgeButton!.Rect.WorldBounds.Overlaps(GetCountdownArea(buildingWithLargeBadge)));
    }

    /// <summary>Removes the income that a building has earned, because the city would show it instead of the countdown of an upgrade.</summary>
    static void RemoveIncome(BuildingView building) => building.buildingSaveData!.collectDataStartTime = GameTimeController.GetServerCurrentTime();

    /// <summary>Starts an upgrade that takes an hour, in the game only.</summary>
    static void StartUpgrade(BuildingView building)
    {
        var record = building.buildingSaveData!;
        record.endDateTime = GameTimeController.GetServerCurrentTime().AddHours(1);
        building.SetResponseUpgradeBuilding(record);
    }

    /// <summary>Returns where the countdown of a building's upgrade is on the screen.</summary>
    static Box2 GetCountdownArea(BuildingView building) => building.uIBuildingView!.timer!.Rect.WorldBounds;

    [Fact]
    public void Mission_badge_for_a_new_house_appears_on_a_free_lot()
    {
        changesOnlyClientData = true; // the server doesn't know this mission
        StartInCity();

        // starts a mission to build two rent houses; its badge must appear
        StartMission(MissionType.OWN_DECORATION_X_AMOUNT_Y, "001_renthouse_v_1", goal: 2);
        var missionBadge = World.Scenes.FindObject("where to build")!.Get<MissionNotificationComponent>()!;
        Assert.True(missionBadge.centerNotification!.hasEntered);

        // the badge must be on a free lot
        var lotIds = GameData.Get<DatabaseLotsScriptable>().RecordContainers.Select(static lot => lot.Data.id);
        Assert.Contains(lotIds, lotId => !Player.playerCity.CheckLotIsInUse(lotId) && IsBadgeOnLot(lotId));

        // the badge must disappear when the player has built both houses
        Player.playerMission.progress = 2;
        Send(new OnPlayerMissionChange(Player.playerMission));
        Assert.False(missionBadge.centerNotification.hasEntered);

        bool IsBadgeOnLot(string lotId) => City.GetLotView(lotId)?.Object.Position == missionBadge.Object.Position;
    }

    [Fact]
    public void Mission_badge_moves_aside_for_income_and_finished_upgrades()
    {
        changesOnlyClientData = true; // the server doesn't know the missions of this test
        StartInCityWith(static state =>
        {
            // without items, no other badges appear at these buildings
            state.playerInventory.itemsData.Clear();

            // the pawnshop has earned income for three hours, so it has a sign for collecting it
            var now = GameTimeController.GetServerCurrentTime();
            var pawnshop = state.playerCity.GetBuildingSaveData(BuildingType.PAWNSHOP)!;
            pawnshop.collectDataStartTime = now.AddHours(-3);
            pawnshop.endDateTime = null;

            // the laundry's upgrade has ended a minute ago, so it has a sign for completing the upgrade
            var laundry = state.playerCity.GetBuildingSaveData(BuildingType.CLEANING)!;
            laundry.level = 2;
            laundry.minorLevel = 4;
            laundry.endDateTime = now.AddMinutes(-1);
        });

        foreach (var type in (BuildingType[])[BuildingType.PAWNSHOP, BuildingType.CLEANING])
        {
            // starts a mission to upgrade this building; its badge must be beside the building's sign, and not over it
            var building = City.GetBuildingViewByType(type)!;
            StartMission(MissionType.UPGRADE_BUILDING_X_TO_LEVEL_Y, building.GetBuildingConfigId(), goal: 9);
            var missionBadge = building.uIBuildingView!.Object.Get<MissionNotificationComponent>()!;
            Assert.False(missionBadge.centerNotification!.hasEntered, $"the badge covers the sign of the {type} building");
            Assert.True(missionBadge.sideNotification!.hasEntered, $"there is no badge beside the sign of the {type} building");
        }
    }

    /// <summary>Replaces the player's current mission, in the game only, and waits until the city shows where to complete it.</summary>
    void StartMission(MissionType type, string parameter, int goal)
    {
        var mission = Player.playerMission;
        mission.chapterOrder = 2;
        mission.type = type;
        mission.@params = [parameter];
        mission.status = MissionStatus.ONGOING;
        mission.progress = 0;
        mission.goal = goal;
        Send(new OnPlayerMissionChange(mission));
        RunSeconds(1);
    }

    [Fact]
    public void Visited_city_shows_a_large_badge_only_for_an_unseen_gallery()
    {
        StartInCity();
        Player.playerWallet.busTicket = 3; // a visit costs a ticket
        VisitOtherCity();

        // the only large badge must be that of the gallery
        Assert.Equal(1, LargeBadgeCount);
        var galleryBadge = FindBadge(BuildingType.GALLERY);
        Assert.Equal(NotificationIndicatorType.EXCLAMATION, galleryBadge.LargeBadgeType);

        // no large badge must be left when the player returns from the gallery to the visited city
        galleryBadge.EnterBuilding();
        WaitForPage(GalleryPageNames.VisitedGallery);
        RunSeconds(1);
        GoBack();
        RunUntil(static () => City.isCityLoaded && Pages.currentPage == CityPages.VisitedCity);
        RunSeconds(2);
        Assert.Equal(0, LargeBadgeCount);
    }

    [Fact]
    public void Only_one_broken_building_shows_a_large_repair_sign()
    {
        StartInCityWith(static state =>
        {
            // the player can pay for all repairs, and no items cause other large badges
            state.playerWallet.Coins = 1_000_000;
            state.playerInventory.itemsData.Clear();

            // three buildings need a repair
            foreach (var building in state.playerCity.buildingsData)
                if (building.buildingType is BuildingType.COLLEGE or BuildingType.CLEANING or BuildingType.DUMPSTER)
                {
                    building.cityBuildingStatus = BuildingStatus.BROKEN;
                    building.endDateTime = null;
                }
        });
        RunSeconds(1);

        // there must be several repair signs, of which one is larger than all others
        var allSigns = World.Scenes.Find<FloatingSignCanvas>()!.Object.GetAllInBranch<Button>();
        var repairSigns = allSigns.FindAll(static button => button.Object is { Parent.Name: "broken", IsActiveInHierarchy: true });
        var widths = repairSigns.ConvertAll(static sign => sign.Rect.Width);
        Assert.True(widths.Count > 1);
        Assert.Single(widths, width => width == widths.Max());
    }

    [Fact]
    public void OnCityBadgesCleared_is_sent_once_when_no_large_badge_is_left()
    {
        changesOnlyClientData = true; // the test removes items and offers only in the game
        StartGame();
        WaitForCityAndClosePopups();
        RunSeconds(2);
        var eventCount = 0;
        EventManager.Instance.AddListener<OnCityBadgesCleared>(_ => eventCount++);

        // removes everything that causes large badges
        Player.playerInventory.itemsData.Clear();
        GameData.Pawnshop.playerPawnshop!.pawnshopSlots = [];
        GameData.Get<RuntimeFleaMarketScriptable>().Data.playerFleaMarketData?.slots.Clear();
        GameData.Get<RuntimeDumpsterScriptable>().Data.rewards = null;
        GameData.Get<RuntimeGlobalMarketScriptable>().Data.globalMarketSlots = [];
        GameData.Get<RuntimeCleaningScriptable>().Data.slots.Clear();

        // lets all badges notice the changes; the event must be sent only once, although many badges disappear
        foreach (var badge in World.Scenes.FindAll<BuildingNotificationsTriggerComponent>())
            badge.ForceUpdateNotification();
        RunSeconds(0.5f);
        Assert.Equal(0, LargeBadgeCount);
        Assert.Equal(1, eventCount);
    }
}
