using Tests.Game.City;

namespace Tests.Game.Tutorial;

/// <summary>Tests finding the objects in the city at which tutorials can point. Objects in auctions have other tests.</summary>
public sealed class TutorialTargetTests() : CityGameTest(SamplePlayerProgress.Full)
{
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
        var storage = City.GetBuildingViewByType(BuildingType.DEPOSIT)!;
        foreach (var house in (BuildingTarget[])
        [
            new() { buildingType = BuildingType.DEPOSIT },
            new() { targetBuildingType = BuildingTarget.TargetBuildingType.ConfigId, buildingTargetId = new() { buildingId = storage.GetSettingBuildingId() } },
            new() { targetBuildingType = BuildingTarget.TargetBuildingType.EmptySquareStatue, targetType = BuildingTarget.TargetType.COLLIDER },
        ])
        {
            var found = GetTargetObject(house).GetInParents<BuildingView>()!;
            Assert.Equal(house.targetBuildingType == BuildingTarget.TargetBuildingType.EmptySquareStatue ? BuildingType.STATUE_SQUARE : BuildingType.DEPOSIT,
                found.GetBuildingType());
            house.Release();
        }

        Assert.False(new LotTarget().CanGetTarget());
        Player.playerCity.buildingsData.RemoveAll(static building => building.buildingType == BuildingType.RENT_HOUSE);
        var lot = GetTargetObject(new LotTarget()).GetInParents<LotView>()!;
        Assert.Equal(Player.playerCity.GetFreeLotView(), lot.GetId());

        lot.OnTapLot();
        WaitForPage(CityPages.BuildMenu);
        RunSeconds(1);
        var tab = GameData.Get<SettingsBuildingMenuUIScriptable>().Data.tabs[0].id;
        Assert.Equal(tab, GetTargetObject(new SelectMenuTarget { tabId = tab }).Get<BuildingTabButton>()!.GetMenuId());
        GoBack();
        RunUntil(static () => IsCityIdle);

        OpenPage(BuildingPageRegistry.GetPageName(BuildingType.COLLEGE));
        var desks = World.Scenes.Find<CollegeController>()!;
        var item = Player.playerInventory.itemsData[0];
        var busy = GameData.Get<RuntimeCollegeScriptable>().Data.slots[1];
        (busy.item, busy.endTime) = (item, GameTimeController.GetServerCurrentTime().AddHours(1));
        desks.Refresh();
        foreach (var (target, number) in ((SlotTarget, int)[])
        [
            (new() { targetType = SlotTarget.TargetType.Index }, 1), (new() { targetType = SlotTarget.TargetType.SlotNumber, slotNumber = 2 }, 2),
            (new() { itemConfigId = item.itemConfigId }, 2),
        ])
        {
            Assert.False(target.CanGetTarget());
            target.SetTarget(new(desks.Object));
            Assert.Equal(number, GetTargetObject(target).Get<SlotDropItem>()!.slotNumber);
        }
        GoBack();
        RunUntil(static () => IsCityIdle);

        OpenPage(MapPageNames.Map);
        var pins = GameData.MapPins;
        pins.SetSelectedPin(pins.GetPinOnMap("Auction_Core_2")!);
        foreach (var (pin, id) in ((PinTarget, string)[])
        [
            (new() { pinId = "Auction_Core_3" }, "Auction_Core_3"), (new() { targetPinType = PinTarget.TargetPinType.SELECTED_PIN }, "Auction_Core_2"),
            (new() { targetPinType = PinTarget.TargetPinType.FTUE_PIN, targetType = PinTarget.TargetType.Bounds }, "Auction_Core_1"),
        ])
            Assert.Equal(id, GetTargetObject(pin).GetInParents<BaseGameplayPin>()!.gameplayPinData.id);
    }
}
