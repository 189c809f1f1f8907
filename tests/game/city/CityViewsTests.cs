namespace Tests.Game.City;

/// <summary>Tests what buildings, monuments and lots show before the player taps them.</summary>
public sealed class CityViewsTests : CitySceneTest
{
    /// <summary>All texts that currently float above the buildings of the city.</summary>
    List<string> ShownTexts => [.. World.Scenes.Find<FloatingSignCanvas>()!.Object.GetAllInBranch<Text>()
        .Where(static text => text.Object.IsActiveInHierarchy).Select(static text => text.Content)];

    /// <summary>A month before <see cref="LoadTime"/>. A building that has earned income since then has enough of it to collect.</summary>
    static DateTime PreviousMonth => new(2030, 4, 1, 0, 0, 0, DateTimeKind.Utc);

    [Fact]
    public void Player_house_shows_only_the_skins_applied_to_it()
    {
        // skins are applied to three parts of the first house, but the player doesn't own the last one
        Player.playerSkins.unlocked = [new() { skinConfigId = "skin_harbour_house" }, new() { skinConfigId = "skin_tile_garage" }];
        ApplySkinToFirstHouse(part: "main_building", "skin_harbour_house");
        ApplySkinToFirstHouse(part: "garage", "skin_tile_garage");
        ApplySkinToFirstHouse(part: "garden", "skin_kitchen_garden");

        // the city has two houses and a gallery
        LoadCity(CreateBuilding("player_house_path", BuildingStatus.NORMAL, "1_lot"),
            CreateBuilding("player_house_path", BuildingStatus.NORMAL, "2_lot"),
            CreateBuilding("gallery_path", BuildingStatus.NORMAL, "3_lot"));
        StepWorld(30);

        // the garden and the backyard, which is the fourth part, must have no skins
        Assert.Equal(["skin_harbour_house", "skin_tile_garage", null, null], GetShownSkins(City.BuildingsView[0]));

        // the other house and the gallery must have none at all
        Assert.All(GetShownSkins(City.BuildingsView[1]), Assert.Null);
        Assert.All(GetShownSkins(City.BuildingsView[2]), Assert.Null);

        static void ApplySkinToFirstHouse(string part, string skinConfigId) =>
            Player.playerSkins.ApplyLocalSkin(SkinType.PLAYER_HOUSE, $"player_house-{part}-building_1", skinConfigId);
    }

    /// <summary>Returns the model of the skin for each part of a building that can have one; null for parts without a skin.</summary>
    static string?[] GetShownSkins(BuildingView building) =>
        [.. building.modelComponent!.customizationModelComponent!.customizableArea.Select(static area => area.customizedSkin?.ModelName)];

    [Fact]
    public void Lot_sign_shows_the_level_required_to_buy_the_lot()
    {
        // the next lot for sale requires level 6
        LoadCity(CreateBuilding("pawnshop_path", BuildingStatus.NORMAL, "1_lot"));
        StepWorld(30);
        Assert.Contains("Level 6", ShownTexts);

        // while a building is selected, the signs of lots must be hidden
        City.SetCityBuildingStatus(CityBuildingStatus.SELECTED_BUILDING);
        StepWorld(30);
        Assert.DoesNotContain("Level 6", ShownTexts);

        // at level 6, the player can buy this lot, and the one after it requires level 7
        Player.playerStatus.level = 6;
        City.SetCityBuildingStatus(CityBuildingStatus.FREE);
        Send(new TriggerChangePage(CityPages.Main));
        StepWorld(30);
        Assert.DoesNotContain("Level 6", ShownTexts);
        Assert.Contains("Level 7", ShownTexts);
    }

    [Fact]
    public void Barriers_at_a_broken_building_disappear_at_the_required_level()
    {
        // the player's level is too low to repair the broken scrapyard, so road barriers stand in front of it
        LoadCity(CreateBuilding("dismantle_path", BuildingStatus.BROKEN, "1_lot"));
        var barriers = City.BuildingsView[0].modelComponent!.shadowModel!;
        Assert.True(barriers.IsActiveSelf);

        // from level 7 on, the player can repair it
        Player.playerStatus.level = 7;
        Send(new OnLevelUp(oldLevel: 6, newLevel: 7));
        Assert.False(barriers.IsActiveSelf);
    }

    [Fact]
    public void Building_name_sign_shows_a_level_reached_while_the_building_was_hidden()
    {
        LoadCity(CreateBuilding("deposit_path", BuildingStatus.NORMAL, "1_lot"));

        // the name signs appear while the player drags the view
        SendPointer(InputKind.PointerDown, x: 400);
        SendPointer(InputKind.PointerMove, x: 500);
        Assert.Contains(ShownTexts, static text => text.Contains("Lv. 1"));

        // the storage is hidden when the server responds that it has level 2 now
        var storage = City.BuildingsView[0];
        storage.Object.SetActive(false);
        var upgradedRecord = CreateBuilding("deposit_path", BuildingStatus.NORMAL, "1_lot", level: 2);
        storage.SetResponseUpgradeBuilding(upgradedRecord);

        // when it appears again, its sign must show the new level
        storage.Object.SetActive(true);
        Assert.Contains(ShownTexts, static text => text.Contains("Lv. 2"));

        void SendPointer(InputKind kind, float x)
        {
            World.Input.AddEvent(new InputEvent(kind, new(x, 300)));
            StepWorld(2);
        }
    }

    [Fact]
    public void Signs_stay_over_their_buildings_when_the_window_changes()
    {
        LoadCity(CreateBuilding("pawnshop_path", BuildingStatus.BROKEN, "1_lot"));
        StepWorld(30);
        var sign = World.Scenes.FindObject("sign of building")!;
        var previousPosition = sign.Position;

        // makes the window half as wide and half as high
        World.Ui.ScreenSizeInPixels /= 2;
        StepWorld(2);
        Assert.Equal(previousPosition / 2, sign.Position);
    }

    /// <summary>Creates an unfinished mission of the first chapter, in which Bob asks the player to earn 5 coins in the pawnshop.</summary>
    static PlayerMissionData CreatePawnshopMission() =>
        new() { chapterOrder = 1, type = MissionType.EARN_X_SC_PAWNSHOP, goal = 5, status = MissionStatus.ONGOING };

    [Fact]
    public void Mission_character_moves_aside_for_a_building_notification()
    {
        // the pawnshop has an upgrade that ends after 5 seconds
        var upgradedShop = CreateBuilding("pawnshop_path", BuildingStatus.NORMAL, "1_lot");
        upgradedShop.endDateTime = LoadTime.AddSeconds(5);
        LoadCity(upgradedShop, CreateBuilding("cleaning_path", BuildingStatus.NORMAL, "2_lot"));
        var characterAtShop = City.BuildingsView[0].Object.Get<MissionNotificationComponent>()!;
        var characterAtLaundry = City.BuildingsView[1].Object.Get<MissionNotificationComponent>()!;
        Assert.False(characterAtShop.activeNotification);

        // when the mission begins, Bob must appear in the middle above the pawnshop
        var mission = CreatePawnshopMission();
        Send(new OnPlayerMissionChange(mission));
        Assert.True(characterAtShop.activeNotification);
        Assert.False(characterAtLaundry.activeNotification);
        Assert.True(characterAtShop.centerNotification!.hasEntered);
        Assert.Equal(CharacterType.BOB, characterAtShop.centerNotificationIcon!.currentCharacter);

        // when the upgrade ends, the middle is needed for a notification about it
        StepWorld(7 * GameTime.StepsPerSecond);
        AssertCharacterIsAtSide(characterAtShop);

        // when the mission is fulfilled, Bob must disappear
        mission.progress = mission.goal;
        Send(new OnPlayerMissionChange(mission));
        Assert.False(characterAtShop.sideNotification!.hasEntered);
    }

    static void AssertCharacterIsAtSide(MissionNotificationComponent character)
    {
        Assert.False(character.centerNotification!.hasEntered);
        Assert.True(character.sideNotification!.hasEntered);
    }

    [Fact]
    public void Mission_character_moves_aside_when_a_repair_countdown_ends()
    {
        var brokenShop = CreateBuilding("pawnshop_path", BuildingStatus.BROKEN, "1_lot");
        LoadCity(brokenShop);
        Send(new OnPlayerMissionChange(CreatePawnshopMission()));

        // during a repair of 5 seconds, the character must be in the middle above the pawnshop
        brokenShop.cityBuildingStatus = BuildingStatus.BUILDING;
        brokenShop.endDateTime = LoadTime.AddSeconds(5);
        StepWorld(60);
        var character = City.BuildingsView[0].Object.Get<MissionNotificationComponent>()!;
        Assert.True(character.centerNotification!.hasEntered);
        Assert.False(character.sideNotification!.hasEntered);

        // after the repair, the middle is needed for a notification about it
        StepWorld(6 * GameTime.StepsPerSecond);
        AssertCharacterIsAtSide(character);
    }

    [Fact]
    public void Countdown_sign_height_matches_the_model_of_the_construction_site()
    {
        var house = CreateBuilding("rent_house_cottage_path", BuildingStatus.BUILDING, "1_lot");
        var airport = CreateBuilding("airport_path", BuildingStatus.BUILDING, "2_lot");
        house.buildingType = BuildingType.RENT_HOUSE;
        house.endDateTime = airport.endDateTime = LoadTime.AddHours(1);
        LoadCity(house, airport);
        StepWorld(30);

        // the site of the house is a pit with an excavator, which is 3 metres high; that of the airport is 14 metres high
        Assert.InRange(GetSignHeight(City.BuildingsView[0]), 2, 5);
        Assert.InRange(GetSignHeight(City.BuildingsView[1]), 12, 17);

        static float GetSignHeight(BuildingView building) => building.uIBuildingView!.SignHeight;
    }

    [Fact]
    public void Building_shows_the_notification_panel_registered_for_its_type()
    {
        // the game finds the panel of all pawnshops by this name
        World.Assets.RegisterTemplate("PawnshopNormalBuildingView", BuildPanelWithNotification);
        LoadCity(CreateBuilding("pawnshop_path", BuildingStatus.NORMAL, "1_lot"), CreateBuilding("cleaning_path", BuildingStatus.NORMAL, "2_lot"));
        StepWorld(30);
        Send(new TriggerChangePage(CityPages.Main));

        // the pawnshop must show a notification, but the laundry must not
        var pawnshopSign = City.BuildingsView[0].uIBuildingView!;
        var laundrySign = City.BuildingsView[1].uIBuildingView!;
        Assert.True(pawnshopSign.hasNotification);
        Assert.False(laundrySign.hasNotification);

        // it isn't about an upgrade
        Assert.True(pawnshopSign.CheckHasActiveNotificationType(CityNotificationType.NORMAL));
        Assert.False(pawnshopSign.CheckHasActiveNotificationType(CityNotificationType.UPGRADE));
    }

    static SceneObject BuildPanelWithNotification(SceneObject? parent)
    {
        var panel = new SceneObject("panel", parent, rect: true);
        panel.AddScaleAndFadeTransition();
        panel.Add<BuildingNotificationsTriggerComponent>(badge => badge.buildingBaseNotificationComponent = [panel.Add<ActiveNotification>()]);
        return panel;
    }

    public static TheoryData<string, Action, BuildingActivity> ActivityCases => new()
    {
        // a pawnshop is working if at least one of its slots contains an item
        { "pawnshop_path", static () => { }, BuildingActivity.NONE },
        { "pawnshop_path", static () => SetPawnshopSlots(new PawnShopSlotData()), BuildingActivity.IDLE },
        { "pawnshop_path", static () => SetPawnshopSlots(new(), new() { item = new() { playerItemId = "1" } }), BuildingActivity.WORKING },

        // the scrapyard is working if a press contains rewards for an item, or parts of a vehicle frame
        { "dismantle_path", static () => { }, BuildingActivity.IDLE },
        { "dismantle_path", static () => SetDismantleRecord(new() { itemDismantle = new() { slots = [new()] } }), BuildingActivity.IDLE },
        { "dismantle_path", static () => SetDismantleRecord(new() { itemDismantle = new() { slots = [new() { rewards = [new()] }] } }),
            BuildingActivity.WORKING },
        { "dismantle_path", static () => SetDismantleRecord(new() { frameDismantle = new() { slots = [new() { partsSalvaged = [new()] }] } }),
            BuildingActivity.WORKING },

        // an assembly hall is working if it contains a frame; a frame in another hall doesn't count
        { "assemble_aircraft_path", static () => { }, BuildingActivity.IDLE },
        { "assemble_aircraft_path", static () => AddFrameToWorkshop("assemble"), BuildingActivity.IDLE },
        { "assemble_aircraft_path", static () => AddFrameToWorkshop("assemble_aircraft"), BuildingActivity.WORKING },
    };

    static void SetPawnshopSlots(params PawnShopSlotData[] slots) =>
        GameData.Pawnshop.playerPawnshop = new() { pawnshopSlots = slots };

    static void SetDismantleRecord(PlayerDismantle record) => GameData.Get<RuntimeDismantleScriptable>().Data.playerDismantle = record;

    static void AddFrameToWorkshop(string workshop) =>
        new AddressableScriptableReference<RuntimeAssembleScriptable> { scriptableId = workshop }.Value.Data.slots =
            [new() { frame = new() { itemConfigId = "frame" } }];

    /// <param name="fillSlots">Puts items into the slots inside the building, or leaves them empty.</param>
    [Theory]
    [MemberData(nameof(ActivityCases), DisableDiscoveryEnumeration = true)]
    public void Building_activity_shows_whether_its_slots_are_in_use(string buildingConfigId, Action fillSlots, BuildingActivity expected)
    {
        new BuildingActivityRulesFeature().AddTo(World);
        fillSlots();

        // the activity must be the same at each level of the building
        LoadCity(CreateBuilding(buildingConfigId, BuildingStatus.NORMAL, "1_lot"),
            CreateBuilding(buildingConfigId, BuildingStatus.NORMAL, "2_lot", level: 3),
            CreateBuilding(buildingConfigId, BuildingStatus.NORMAL, "3_lot", level: 5));
        StepWorld(3);

        Assert.All(City.BuildingsView, view =>
        {
            Assert.Equal(expected, view.modelComponent!.buildingActivityComponent!.GetCurrentBuildingActivity());
            AssertHasNoPermanentSmoke(view);
        });
    }

    /// <summary>These buildings may only smoke while somebody works there, unlike houses, whose smoke is an object with this name.</summary>
    static void AssertHasNoPermanentSmoke(BuildingView view) => Assert.Null(view.modelComponent!.Object.Find("smoke"));

    [Fact]
    public void Monument_tapped_in_a_visited_city_shows_its_value_briefly_or_until_the_next_tap()
    {
        // two icons, and the net worth of the temple
        const string ValueText = "<size=+1><sprite=5></size><sprite=6> 47,600";
        Player.playerCity.statuesData.Add(new() { statueConfigId = "lost_temple", cityBuildingStatus = BuildingStatus.BROKEN, lotConfigId = "73_lot" });
        LoadCity();
        var temple = Assert.Single(City.StatueBuildingsView);

        // a second tap within 0.3 seconds must be ignored, so the value must disappear by itself
        TapTempleAndTapAgain(stepsBetween: 10);
        Assert.Contains(ValueText, ShownTexts);
        StepWorld(5 * GameTime.StepsPerSecond);
        Assert.DoesNotContain(ValueText, ShownTexts);

        // a later tap must hide the value immediately and for good
        TapTempleAndTapAgain(stepsBetween: 30);
        Assert.DoesNotContain(ValueText, ShownTexts);
        StepWorld(5 * GameTime.StepsPerSecond);
        Assert.DoesNotContain(ValueText, ShownTexts);
        Assert.False(City.HasSelectedSomething());

        void TapTempleAndTapAgain(int stepsBetween)
        {
            // the game sends this event when the player taps a building in a visited city
            Send(new TriggerVisitBuilding(temple));
            StepWorld(stepsBetween);
            Assert.Contains(ValueText, ShownTexts);

            // the second tap can be anywhere
            Send(new Vantor.Events.Input.OnTap(isPointerOverUIObject: false, touchData: default));
            StepWorld(30);
        }
    }

    [Fact]
    public void Signs_at_the_screen_edge_stay_fully_visible()
    {
        const float SignWidth = 400;
        LoadCity();
        var target = new SceneObject("target");
        var sign = FloatingSignCanvas.AddSign(target, heightAboveTarget: 0, width: SignWidth);

        // moves the target of the sign through the whole city, from left to right
        var wasBesideTarget = false;
        for (var x = -80; x <= 80; x += 4)
        {
            target.Position = new(x, 0, 0);
            FloatingSignCanvas.RequestPositionUpdate(sign);
            StepWorld();

            // while the target is far outside the screen, the sign has no size
            var scale = sign.LocalScale.X;
            if (scale == 0)
                continue;

            // the left and the right end of the sign must be on the screen, except for rounding errors
            var halfWidth = SignWidth / 2 * scale * sign.Parent!.Get<Canvas>()!.PixelsPerUnit;
            var leftEnd = sign.Position.X - halfWidth;
            var rightEnd = sign.Position.X + halfWidth;
            Assert.True(leftEnd >= -0.1f && rightEnd <= World.Ui.ScreenSizeInPixels.X + 0.1f, $"the sign reaches from {leftEnd} to {rightEnd}");

            var pixelOfTarget = FloatingSignCanvas.GetScreenPosition(target, heightAboveTarget: 0);
            wasBesideTarget |= Math.Abs(pixelOfTarget.X - sign.Position.X) > 1;
        }

        // near the edges, the sign must have been beside its target instead of above it
        Assert.True(wasBesideTarget);
    }

    [Fact]
    public void Building_preview_shows_no_notification_sign()
    {
        // the player has archived a house, although it still has income to collect
        var archivedHouse = CreateBuilding("rent_house_cottage_path", BuildingStatus.NORMAL, lotId: "");
        archivedHouse.playerBuildingId = "kept";
        archivedHouse.collectDataStartTime = PreviousMonth;
        Player.playerCity.archivedBuildingsData.Add(archivedHouse);
        LoadCity(CreateBuilding("pawnshop_path", BuildingStatus.NORMAL, "1_lot"));

        // shows how the house would look on a free lot; only a new building needs a buildingConfigId
        City.SetSelectedLot(City.GetLotView("2_lot")!);
        var preview = BuildingView.Build<BuildingView>(new SceneObject("preview"));
        preview.CreatePreviewBuilding(callbackEndLoadModel: null, buildingConfigId: "", archivedHouse.playerBuildingId);
        StepWorld(60);

        // the sign with the income must not appear before the house is placed
        Assert.True(preview.CanCollect());
        Assert.False(preview.uIBuildingView!.hasNotification);
        Assert.DoesNotContain(preview, City.BuildingsView);
    }

    [Fact]
    public void Visited_city_shows_only_upgrade_countdowns_on_its_buildings()
    {
        // shows the city as that of another player
        Player.otherCity = Player.playerCity;
        Player.cityVisit.isVisiting = true;

        // an upgrade of the pawnshop ends in 30 minutes
        var upgradedShop = CreateBuilding("pawnshop_path", BuildingStatus.NORMAL, "1_lot");
        upgradedShop.endDateTime = LoadTime.AddMinutes(30);

        // in the player's own city, the other four buildings would also show signs
        var houseWithIncome = CreateBuilding("rent_house_cottage_path", BuildingStatus.NORMAL, "2_lot");
        houseWithIncome.collectDataStartTime = PreviousMonth;
        LoadCity(upgradedShop, houseWithIncome,
            CreateBuilding("cleaning_path", BuildingStatus.BROKEN, "3_lot"),
            CreateBuilding("college_path", BuildingStatus.BUILDING, "4_lot"),
            CreateBuilding("cassino_path", BuildingStatus.MAINTENANCE, "5_lot"));
        StepWorld(90);
        Assert.True(houseWithIncome.CanCollect());

        // only the sign of the upgrade must be visible, with a little less than 30 minutes
        var visibleSigns = World.Scenes.Find<FloatingSignCanvas>()!.Object.Children.Where(IsVisible);
        Assert.Single(visibleSigns);
        Assert.StartsWith("29m", Assert.Single(ShownTexts));

        static bool IsVisible(SceneObject sign) => sign.IsActiveInHierarchy && sign.Children.Any(static part => part.IsActiveInHierarchy);
    }

    sealed class ActiveNotification : BuildingBaseNotificationComponent
    {
        public override bool CheckActiveNotification() => true;
    }
}
