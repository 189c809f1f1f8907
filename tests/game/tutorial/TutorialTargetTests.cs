using Tests.Game.City;

namespace Tests.Game.Tutorial;

/// <summary>Tests finding the objects in the city at which tutorials can point. Objects in auctions have other tests.</summary>
public sealed class TutorialTargetTests() : CityGameTest(SamplePlayerProgress.Full)
{
    /// <summary>Searches for a target as a tutorial does, and checks that the player can see it.</summary>
    static SceneObject GetTargetObject(TargetObject target)
    {
        target.CheckIsInitialized();
        Assert.True(target.CanGetTarget(), $"{target.GetType().Name} isn't found");
        var found = target.GetTarget()!;
        Assert.True(found.IsActiveInHierarchy);
        return found;
    }

    void OpenPage(string page)
    {
        var navigation = PageRoute.OpenPageAndWaitUntilLoaded(page);
        RunUntil(() => navigation.IsCompleted);
        RunSeconds(1);
    }

    [Fact]
    public void Tutorial_targets_find_buildings_lots_tabs_slots_and_map_pins()
    {
        StartInCity();
        TestBuildings();
        TestFreeLotAndTabOfBuildMenu();
        TestSlotsOfCollege();
        TestMapPins();
    }

    void TestBuildings()
    {
        // finds the storage by its type
        AssertFindsBuilding(BuildingType.DEPOSIT, new() { buildingType = BuildingType.DEPOSIT });

        // finds the storage by its ID in the settings
        var storage = City.GetBuildingViewByType(BuildingType.DEPOSIT)!;
        AssertFindsBuilding(BuildingType.DEPOSIT, new()
        {
            targetBuildingType = BuildingTarget.TargetBuildingType.ConfigId,
            buildingTargetId = new() { buildingId = storage.GetSettingBuildingId() },
        });

        // finds a square without a statue
        AssertFindsBuilding(BuildingType.STATUE_SQUARE, new()
        {
            targetBuildingType = BuildingTarget.TargetBuildingType.EmptySquareStatue,
            targetType = BuildingTarget.TargetType.COLLIDER,
        });
    }

    static void AssertFindsBuilding(BuildingType expectedBuilding, BuildingTarget target)
    {
        Assert.Equal(expectedBuilding, GetTargetObject(target).GetInParents<BuildingView>()!.GetBuildingType());
        target.Release();
    }

    void TestFreeLotAndTabOfBuildMenu()
    {
        // there is no free lot until the rent houses are removed
        Assert.False(new LotTarget().CanGetTarget());
        Player.playerCity.buildingsData.RemoveAll(static building => building.buildingType == BuildingType.RENT_HOUSE);
        var lot = GetTargetObject(new LotTarget()).GetInParents<LotView>()!;
        Assert.Equal(Player.playerCity.GetFreeLotView(), lot.GetId());

        // taps the lot, which opens the build menu, and finds the menu's first tab
        lot.OnTapLot();
        WaitForPage(CityPages.BuildMenu);
        RunSeconds(1);
        var firstTabId = GameData.Get<SettingsBuildingMenuUIScriptable>().Data.tabs[0].id;
        Assert.Equal(firstTabId, GetTargetObject(new SelectMenuTarget { tabId = firstTabId }).Get<BuildingTabButton>()!.GetMenuId());
        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    void TestSlotsOfCollege()
    {
        OpenPage(BuildingPageRegistry.GetPageName(BuildingType.COLLEGE));

        // puts an item into the second slot
        var college = World.Scenes.Find<CollegeController>()!;
        var item = Player.playerInventory.itemsData[0];
        var usedSlot = GameData.Get<RuntimeCollegeScriptable>().Data.slots[1];
        usedSlot.item = item;
        usedSlot.endTime = GameTimeController.GetServerCurrentTime().AddHours(1);
        college.Refresh();

        // by default, the target is the slot with index 0, which has the number 1
        AssertFindsSlot(1, new() { targetType = SlotTarget.TargetType.Index });
        AssertFindsSlot(2, new() { targetType = SlotTarget.TargetType.SlotNumber, slotNumber = 2 });
        AssertFindsSlot(2, new() { itemConfigId = item.itemConfigId });
        GoBack();
        RunUntil(static () => IsCityIdle);

        void AssertFindsSlot(int expectedNumber, SlotTarget target)
        {
            // the target must wait until it receives the page
            Assert.False(target.CanGetTarget());
            target.SetTarget(new(college.Object));
            Assert.Equal(expectedNumber, GetTargetObject(target).Get<SlotDropItem>()!.slotNumber);
        }
    }

    void TestMapPins()
    {
        OpenPage(MapPageNames.Map);
        var pins = GameData.MapPins;
        pins.SetSelectedPin(pins.GetPinOnMap("Auction_Core_2")!);

        // finds a pin by its ID, the selected pin, and the pin of the first auction
        AssertFindsPin("Auction_Core_3", new() { pinId = "Auction_Core_3" });
        AssertFindsPin("Auction_Core_2", new() { targetPinType = PinTarget.TargetPinType.SELECTED_PIN });
        AssertFindsPin("Auction_Core_1", new() { targetPinType = PinTarget.TargetPinType.FTUE_PIN, targetType = PinTarget.TargetType.Bounds });
    }

    static void AssertFindsPin(string expectedId, PinTarget target) =>
        Assert.Equal(expectedId, GetTargetObject(target).GetInParents<BaseGameplayPin>()!.gameplayPinData.id);
}
