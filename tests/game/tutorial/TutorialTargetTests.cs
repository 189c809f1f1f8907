using Tests.Game.City;

namespace Tests.Game.Tutorial;

/// <summary>Tests finding the objects in the city at which tutorials can point. Objects in auctions have other tests.</summary>
public sealed class TutorialTargetTests() : CityGameTest(SamplePlayerProgress.Full)
{
    /// <summary>Returns the object that a tutorial finds for this target, and checks that the player can see it.</summary>
    static SceneObject FindObject(TargetObject target)
    {
        target.CheckIsInitialized();
        Assert.True(target.CanGetTarget(), $"{target.GetType().Name} isn't found");
        var found = target.GetTarget()!;
        Assert.True(found.IsActiveInHierarchy);
        return found;
    }

    void OpenPage(string page)
    {
        WaitForTask(PageRoute.OpenPageAndWaitUntilLoaded(page));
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
        AssertFindsBuilding(BuildingType.DEPOSIT, target: new() { buildingType = BuildingType.DEPOSIT });

        // finds the storage by its ID in the settings
        var storage = City.GetBuildingViewByType(BuildingType.DEPOSIT)!;
        AssertFindsBuilding(BuildingType.DEPOSIT, target: new()
        {
            targetBuildingType = BuildingTarget.TargetBuildingType.ConfigId,
            buildingTargetId = new() { buildingId = storage.GetSettingBuildingId() },
        });

        // finds a square without a statue, and points at its collider instead of its model
        AssertFindsBuilding(BuildingType.STATUE_SQUARE, target: new()
        {
            targetBuildingType = BuildingTarget.TargetBuildingType.EmptySquareStatue,
            targetType = BuildingTarget.TargetType.COLLIDER,
        });
    }

    /// <summary>Checks that a target leads to a building of this type.</summary>
    static void AssertFindsBuilding(BuildingType expectedBuilding, BuildingTarget target)
    {
        var building = FindObject(target).GetInParents<BuildingView>()!;
        Assert.Equal(expectedBuilding, building.GetBuildingType());
        target.Release();
    }

    void TestFreeLotAndTabOfBuildMenu()
    {
        // the city has no free lot for buildings at first
        Assert.False(new LotTarget().CanGetTarget());

        // removes the rent houses, so that lots become free; the first of them must be found
        Player.playerCity.buildingsData.RemoveAll(static building => building.buildingType == BuildingType.RENT_HOUSE);
        var freeLot = FindObject(new LotTarget()).GetInParents<LotView>()!;
        var expectedLotId = Player.playerCity.GetFreeLotView();
        Assert.Equal(expectedLotId, freeLot.GetId());

        // taps the lot, which opens the build menu
        freeLot.OnTapLot();
        WaitForPage(CityPages.BuildMenu);
        RunSeconds(1);

        // the first tab of this menu must be found
        var firstTabId = GameData.Get<SettingsBuildingMenuUIScriptable>().Data.tabs[0].id;
        var tabButton = FindObject(new SelectMenuTarget { tabId = firstTabId }).Get<BuildingTabButton>()!;
        Assert.Equal(firstTabId, tabButton.GetMenuId());
        GoBackToCity();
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

        // finds the first slot by its index, and the second one by its number and by the item in it
        AssertFindsSlot(expectedNumber: 1, target: new() { targetType = SlotTarget.TargetType.Index, index = 0 });
        AssertFindsSlot(expectedNumber: 2, target: new() { targetType = SlotTarget.TargetType.SlotNumber, slotNumber = 2 });
        AssertFindsSlot(expectedNumber: 2, target: new() { targetType = SlotTarget.TargetType.ItemConfigId, itemConfigId = item.itemConfigId });
        GoBackToCity();

        void AssertFindsSlot(int expectedNumber, SlotTarget target)
        {
            // nothing can be found until the target knows the page in which it must search
            Assert.False(target.CanGetTarget());
            target.SetTarget(new(college.Object));
            Assert.Equal(expectedNumber, FindObject(target).Get<SlotDropItem>()!.slotNumber);
        }
    }

    void TestMapPins()
    {
        OpenPage(MapPageNames.Map);
        var pins = GameData.MapPins;
        pins.SetSelectedPin(pins.GetPinOnMap("Auction_Core_2")!);

        // finds a pin by its ID
        AssertFindsPin("Auction_Core_3", target: new() { pinId = "Auction_Core_3" });

        // finds the selected pin
        AssertFindsPin("Auction_Core_2", target: new() { targetPinType = PinTarget.TargetPinType.SELECTED_PIN });

        // finds the pin of a new player's first auction, and points at the whole pin instead of its button
        AssertFindsPin("Auction_Core_1", target: new() { targetPinType = PinTarget.TargetPinType.FTUE_PIN, targetType = PinTarget.TargetType.Bounds });
    }

    static void AssertFindsPin(string expectedId, PinTarget target) =>
        Assert.Equal(expectedId, FindObject(target).GetInParents<BaseGameplayPin>()!.gameplayPinData.id);
}
