namespace Tests.Game.City;

/// <summary>Tests what buildings, monuments and lots show before the player taps them.</summary>
public sealed class CityViewsTests : CitySceneTest
{
    /// <summary>All texts that currently float above the buildings of the city.</summary>
    List<string> Words => [.. World.Scenes.Find<FloatingSigns>()!.Object.GetAllInBranch<Text>()
        .Where(static text => text.Object.ActiveInHierarchy).Select(static text => text.Content)];

    [Fact]
    public void A_house_wears_the_skins_that_were_put_on_it()
    {
        Player.playerSkins.unlocked = [new() { skinConfigId = "skin_harbour_house" }, new() { skinConfigId = "skin_tile_garage" }];
        Player.playerSkins.applied = [new()
        {
            type = SkinType.PLAYER_HOUSE,
            placement =
            [
                new() { id = "player_house-garage-building_1", usedSkins = [new() { skinConfigId = "skin_tile_garage" }] },
                new() { id = "player_house-main_building-building_1", usedSkins = [new() { skinConfigId = "skin_harbour_house" }] },
                new() { id = "player_house-garden-building_1", usedSkins = [new() { skinConfigId = "skin_kitchen_garden" }] },
            ],
        }];
        Load(Building("player_house_path", BuildingStatus.NORMAL, "1_lot"),
            Building("player_house_path", BuildingStatus.NORMAL, "2_lot"), Building("gallery_path", BuildingStatus.NORMAL, "3_lot"));
        Step(30);
        // only the first house shows skins, and its garden has none, because the garden skin belongs to no house here
        Assert.Equal(["skin_harbour_house skin_tile_garage  ", "   ", ""], City.BuildingsView.Select(static view =>
            string.Join(' ', view.modelComponent!.customizationModelComponent!.customizableArea.Select(static area => area.customizedSkin?.ModelName))));
    }

    [Fact]
    public void A_lot_tells_from_which_level_on_it_can_be_bought()
    {
        Load(Building("pawnshop_path", BuildingStatus.NORMAL, "1_lot"));
        Step(30);
        Assert.Contains("Level 6", Words);
        City.SetCityBuildingStatus(CityBuildingStatus.SELECTED_BUILDING);
        Step(30);
        Assert.DoesNotContain("Level 6", Words);

        Player.playerStatus.level = 6;
        City.SetCityBuildingStatus(CityBuildingStatus.FREE);
        Send(new TriggerChangePage(CityPages.Main));
        Step(30);
        Assert.DoesNotContain("Level 6", Words);
        Assert.Contains("Level 7", Words);
    }

    [Fact]
    public void A_new_level_clears_the_way_to_a_ruin()
    {
        Load(Building("dismantle_path", BuildingStatus.BROKEN, "1_lot"));
        var bars = City.BuildingsView[0].modelComponent!.shadowModel!;
        Assert.True(bars.ActiveSelf);
        Player.playerStatus.level = 7;
        Send(new OnLevelUp(6, 7));
        Assert.False(bars.ActiveSelf);
    }

    [Fact]
    public void A_name_tells_the_level_to_which_its_building_rose_while_the_town_rested()
    {
        Load(Building("deposit_path", BuildingStatus.NORMAL, "1_lot"));
        LookAround(InputKind.PointerDown, 400);
        LookAround(InputKind.PointerMove, 500);
        Assert.Contains(Words, static word => word.Contains("Lv. 1"));
        var storage = City.BuildingsView[0];
        storage.Object.SetActive(false);
        storage.SetResponseUpgradeBuilding(Building("deposit_path", BuildingStatus.NORMAL, "1_lot", level: 2));
        storage.Object.SetActive(true);
        Assert.Contains(Words, static word => word.Contains("Lv. 2"));

        void LookAround(InputKind kind, float x)
        {
            World.Input.Add(new InputEvent(kind, new(x, 300)));
            Step(2);
        }
    }

    [Fact]
    public void Signs_stay_over_their_buildings_when_the_window_changes()
    {
        Load(Building("pawnshop_path", BuildingStatus.BROKEN, "1_lot"));
        Step(30);
        var sign = World.Scenes.FindObject("sign of building")!;
        var before = sign.Position;
        World.Ui.ScreenSize /= 2;
        Step(2);
        Assert.Equal(before / 2, sign.Position);
    }

    [Fact]
    public void Whoever_gave_a_mission_stands_beside_what_a_building_has_to_say()
    {
        var rising = Building("pawnshop_path", BuildingStatus.NORMAL, "1_lot");
        rising.endDateTime = new DateTime(2030, 5, 1, 12, 0, 5, DateTimeKind.Utc);
        Load(rising, Building("cleaning_path", BuildingStatus.NORMAL, "2_lot"));
        var (shop, cleaning) = (City.BuildingsView[0].Object.Get<MissionNotificationComponent>()!,
            City.BuildingsView[1].Object.Get<MissionNotificationComponent>()!);
        Assert.False(shop.activeNotification);

        var mission = new PlayerMissionData { chapterOrder = 1, type = MissionType.EARN_X_SC_PAWNSHOP, goal = 5, status = MissionStatus.ONGOING };
        Send(new OnPlayerMissionChange(mission));
        Assert.True(shop.activeNotification);
        Assert.False(cleaning.activeNotification);
        Assert.True(shop.centerNotification!.hasEntered);
        Assert.Equal(CharacterType.BOB, shop.centerNotificationIcon!.currentCharacter);

        Step(7 * 60);
        Assert.Equal((false, true), (shop.centerNotification.hasEntered, shop.sideNotification!.hasEntered));

        mission.progress = 5;
        Send(new OnPlayerMissionChange(mission));
        Assert.False(shop.sideNotification.hasEntered);
    }

    [Fact]
    public void Whoever_gave_a_mission_stands_over_the_countdown_of_a_repair_and_beside_its_end()
    {
        var brokenShop = Building("pawnshop_path", BuildingStatus.BROKEN, "1_lot");
        Load(brokenShop);
        Send(new OnPlayerMissionChange(new() { chapterOrder = 1, type = MissionType.EARN_X_SC_PAWNSHOP, goal = 5, status = MissionStatus.ONGOING }));
        (brokenShop.cityBuildingStatus, brokenShop.endDateTime) = (BuildingStatus.BUILDING, new DateTime(2030, 5, 1, 12, 0, 5, DateTimeKind.Utc));
        Step(60);
        var giver = City.BuildingsView[0].Object.Get<MissionNotificationComponent>()!;
        Assert.Equal((true, false), (giver.centerNotification!.hasEntered, giver.sideNotification!.hasEntered));
        Step(6 * 60);
        Assert.Equal((false, true), (giver.centerNotification.hasEntered, giver.sideNotification.hasEntered));
    }

    sealed class Waiting : BuildingBaseNotificationComponent
    {
        public override bool CheckActiveNotification() => true;
    }

    [Fact]
    public void A_building_shows_the_panel_of_its_feature_and_hears_what_waits_inside()
    {
        World.Assets.RegisterTemplate("PawnshopNormalBuildingView", static parent =>
        {
            var panel = new SceneObject("panel", parent, rect: true);
            panel.AddPopTransition();
            panel.Add<BuildingNotificationsTriggerComponent>(badge => badge.buildingBaseNotificationComponent = [panel.Add<Waiting>()]);
            return panel;
        });
        Load(Building("pawnshop_path", BuildingStatus.NORMAL, "1_lot"), Building("cleaning_path", BuildingStatus.NORMAL, "2_lot"));
        Step(30);
        Send(new TriggerChangePage(CityPages.Main));
        Assert.Equal([true, false], City.BuildingsView.Select(static view => view.uIBuildingView!.hasNotification));
        var sign = City.BuildingsView[0].uIBuildingView!;
        Assert.Equal((true, false),
            (sign.CheckHasActiveNotificationType(CityNotificationType.NORMAL), sign.CheckHasActiveNotificationType(CityNotificationType.UPGRADE)));
    }

    public static TheoryData<string, Action, BuildingActivity> Activities => new()
    {
        { "pawnshop_path", static () => { }, BuildingActivity.NONE },
        { "pawnshop_path", static () => Pawnshop(new PawnShopSlotData()), BuildingActivity.IDLE },
        { "pawnshop_path", static () => Pawnshop(new(), new() { item = new() { playerItemId = "1" } }), BuildingActivity.WORKING },
        { "dismantle_path", static () => { }, BuildingActivity.IDLE },
        { "dismantle_path", static () => Dismantle(new() { itemDismantle = new() { slots = [new()] } }), BuildingActivity.IDLE },
        { "dismantle_path", static () => Dismantle(new() { itemDismantle = new() { slots = [new() { rewards = [new()] }] } }), BuildingActivity.WORKING },
        { "dismantle_path", static () => Dismantle(new() { frameDismantle = new() { slots = [new() { partsSalvaged = [new()] }] } }),
            BuildingActivity.WORKING },
        { "assemble_aircraft_path", static () => { }, BuildingActivity.IDLE },
        { "assemble_aircraft_path", static () => Assemble("assemble"), BuildingActivity.IDLE },
        { "assemble_aircraft_path", static () => Assemble("assemble_aircraft"), BuildingActivity.WORKING },
    };

    static void Pawnshop(params PawnShopSlotData[] slots) =>
        DataContainers.Get<RuntimePawnshopScriptable>().Data.playerPawnshop = new() { pawnshopSlots = slots };

    static void Dismantle(PlayerDismantle record) => DataContainers.Get<RuntimeDismantleScriptable>().Data.playerDismantle = record;

    static void Assemble(string workshop) => new AddressableScriptableReference<RuntimeAssembleScriptable> { scriptableId = workshop }.Value.Data.slots =
        [new() { frame = new() { itemConfigId = "frame" } }];

    [Theory]
    [MemberData(nameof(Activities), DisableDiscoveryEnumeration = true)]
    public void A_building_shows_whether_its_people_work_or_wait(string buildingConfigId, Action prepare, BuildingActivity expected)
    {
        new ActivitiesFeature().AddTo(World);
        prepare();
        Load(Building(buildingConfigId, BuildingStatus.NORMAL, "1_lot"),
            Building(buildingConfigId, BuildingStatus.NORMAL, "2_lot", level: 3), Building(buildingConfigId, BuildingStatus.NORMAL, "3_lot", level: 5));
        Step(3);
        // all buildings must report the expected activity, and their models must contain no smoke
        Assert.All(City.BuildingsView, view => Assert.Equal((expected, null),
            (view.modelComponent!.buildingActivityComponent!.GetCurrentBuildingActivity(), view.modelComponent.Object.Find("smoke"))));
    }

    [Fact]
    public void A_visited_monument_says_what_it_is_until_the_next_tap()
    {
        Player.playerCity.statuesData.Add(new() { statueConfigId = "lost_temple", cityBuildingStatus = BuildingStatus.BROKEN, lotConfigId = "73_lot" });
        Load();
        var monument = Assert.Single(City.StatueBuildingsView);
        const string worth = "<size=+1><sprite=5></size><sprite=6> 47,600";
        foreach (var (wait, isClosed) in ((int, bool)[])[(10, false), (30, true)])
        {
            Send(new TriggerVisitBuilding(monument));
            Step(wait);
            Assert.Contains(worth, Words);
            Send(new Vantor.Events.Input.OnTap(false, default));
            Step(30);
            Assert.Equal(isClosed, !Words.Contains(worth));
            Step(5 * 60);
            Assert.DoesNotContain(worth, Words);
        }
        Assert.False(City.HasSelectedSomething());
    }

    [Fact]
    public void What_is_said_over_a_place_at_the_edge_is_still_read_whole()
    {
        const float width = 400;
        Load();
        var parent = new SceneObject("place");
        var sign = FloatingSigns.AddSign(parent, 0, width: width);
        var (screen, moved) = (World.Ui.ScreenSize.X, 0);
        for (var x = -80; x <= 80; x += 4)
        {
            parent.Position = new(x, 0, 0);
            FloatingSigns.RequestUpdate(sign);
            Step();
            var half = width / 2 * sign.LocalScale.X * sign.Parent!.Get<Canvas>()!.ScaleFactor;
            if (half == 0)
                continue;
            Assert.InRange(sign.Position.X, half - 0.1f, screen - half + 0.1f);
            moved += Math.Abs(FloatingSigns.GetScreenPosition(parent, 0).X - sign.Position.X) > 1 ? 1 : 0;
        }
        Assert.NotEqual(0, moved);
    }

    [Fact]
    public void What_is_only_being_placed_has_no_sign()
    {
        var archivedHouse = Building("rent_house_cottage_path", BuildingStatus.NORMAL, "");
        (archivedHouse.playerBuildingId, archivedHouse.collectDataStartTime) = ("kept", new DateTime(2030, 4, 1, 0, 0, 0, DateTimeKind.Utc));
        Player.playerCity.archivedBuildingsData.Add(archivedHouse);
        Load(Building("pawnshop_path", BuildingStatus.NORMAL, "1_lot"));
        City.SetSelectedLot(City.GetLotView("2_lot")!);
        var preview = BuildingView.Build<BuildingView>(new SceneObject("preview"));
        preview.CreatePreviewBuilding(null, "", "kept");
        Step(60);
        Assert.True(preview.CanCollect());
        Assert.False(preview.uIBuildingView!.hasNotification);
        Assert.DoesNotContain(preview, City.BuildingsView);
    }

    [Fact]
    public void A_visitor_sees_upgrades_and_no_calls_to_act()
    {
        Player.otherCity = Player.playerCity;
        Player.cityVisit.isVisiting = true;
        var (rising, earning) = (Building("pawnshop_path", BuildingStatus.NORMAL, "1_lot"),
            Building("rent_house_cottage_path", BuildingStatus.NORMAL, "2_lot"));
        rising.endDateTime = new DateTime(2030, 5, 1, 12, 30, 0, DateTimeKind.Utc);
        earning.collectDataStartTime = new DateTime(2030, 4, 1, 0, 0, 0, DateTimeKind.Utc);
        Load(rising, earning, Building("cleaning_path", BuildingStatus.BROKEN, "3_lot"), Building("college_path", BuildingStatus.BUILDING, "4_lot"),
            Building("cassino_path", BuildingStatus.MAINTENANCE, "5_lot"));
        Step(30);
        Assert.True(earning.CanCollect());
        Assert.StartsWith("29m", Assert.Single(Words));
        var shown = World.Scenes.Find<FloatingSigns>()!.Object.Children.Where(static sign => sign.ActiveInHierarchy
            && sign.Children.Any(static part => part.ActiveInHierarchy));
        Assert.Single(shown);
    }
}
