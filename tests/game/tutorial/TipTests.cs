using Tests.Game.Auction;
using Tests.Game.City;
using Vantor.Cleanning;

namespace Tests.Game.Tutorial;

/// <summary>Tests the pointing hand that helps players who hesitate: when it appears, where it points, and when it disappears.</summary>
public sealed class TipTests : AuctionGameTest
{
    static SceneObject? Pointed =>
        World.Current.Scenes.Find<HandObjectEffect>() is { handContent.Object.ActiveInHierarchy: true } hand ? hand.effectReferences.targetObject : null;

    static float GetDistanceOfGlove()
    {
        var (glove, target) = (World.Current.Scenes.Find<HandObjectEffect>()!.handContent.Object.Position, World.Current.Cameras.ToScreen(Pointed!.Position));
        return Vector2.Distance(new(glove.X, glove.Y), new(target.X, target.Y));
    }

    static void Open(PlayerData state, BuildingType type) =>
        state.playerCity.buildingsData.Find(building => building.buildingType == type)!.cityBuildingStatus = BuildingStatus.NORMAL;

    static void Give(PlayerData state, params string[] itemConfigIds) => state.playerInventory.itemsData = [.. itemConfigIds.Select(static kind =>
        new RuntimeItemData { playerItemId = kind, itemConfigId = kind, appraisalStatus = AppraisalStatus.UNAPPRAISABLE, price = 40 })];

    void AssertNobodyIsHeld()
    {
        for (var pages = 0; pages < 3 && !IsCityFree; pages++)
            GoBack();
        RunUntil(static () => IsCityFree);
        Assert.Equal((null, true), (Pointed, InteractionManager.Instance.InteractionEnabled));
    }

    T GoInto<T>(BuildingType type) where T : BaseBuildingMenu
    {
        HelperCity.GoDirectlyTo(type, true, true);
        RunUntil(static () => World.Current.Scenes.Find<T>() is { Object.ActiveInHierarchy: true });
        RunSteps(90);
        return World.Scenes.Find<T>()!;
    }

    [Fact]
    public void Who_stands_about_in_town_sees_his_shop_and_then_the_way_to_the_auctions()
    {
        StartInCityWith(static state =>
        {
            Open(state, BuildingType.PAWNSHOP);
            Give(state, "canvas_sneaker", "acoustic_guitar");
        });
        RunSteps(480);
        Assert.Null(Pointed);
        RunUntil(static () => Pointed is not null);
        Assert.Equal(City.GetBuildingViewByType(BuildingType.PAWNSHOP)!.modelComponent!.buildingModel, Pointed);
        // changes the size of the window; the hand must still point at the same object
        var distance = GetDistanceOfGlove();
        World.Ui.ScreenSize = new(1024, 768);
        RunSteps(5);
        Assert.InRange(GetDistanceOfGlove(), distance * 0.6f, distance * 1.4f);
        Send(new TriggerOpenPopup(PopupSettings.PageName));
        RunSteps(10);
        Assert.Null(Pointed);
        // gives the player enough gems for a bus ticket; the hand must not point at that price, because it would spend the gems
        Player.playerWallet.hc += 1000;
        CityPages.OpenPopup(CityPages.PopupBuyTickets);
        RunSteps(60);
        Assert.Null(IdleTip.FindEnterButton());
        Player.playerWallet.hc -= 1000;
        Send(new TriggerClosePopup(closeAllPopups: true));

        // removes one item; a collection needs the other one, so the hand must not suggest selling it
        Player.playerInventory.itemsData.RemoveAt(0);
        RunUntil(static () => Pointed is not null);
        Assert.Equal("to the auctions", Pointed!.Name);
        var built = City.GetBuildingViewByType(BuildingType.CLEANING)!;
        var (site, status, end) = (built.buildingSaveData!, built.buildingSaveData!.cityBuildingStatus, built.buildingSaveData.endDateTime);
        (site.cityBuildingStatus, site.endDateTime) = (BuildingStatus.BUILDING, GameTimeController.GetServerCurrentTime().AddMinutes(-1));
        RunUntil(() => Pointed == built.modelComponent!.buildingModel);
        (site.cityBuildingStatus, site.endDateTime) = (status, end);
        RunUntil(static () => Pointed is { Name: "to the auctions" });
        Press(Pointed.Get<Button>()!);
        WaitFor(MapPages.Map);
        Assert.Null(Pointed);
    }

    [Theory]
    [InlineData]
    [InlineData("canvas_sneaker")]
    public void Whoever_can_pay_for_his_ruined_shop_is_led_there_and_else_to_the_auctions(params string[] itemConfigIds)
    {
        StartInCityWith(state =>
        {
            Give(state, itemConfigIds);
            state.playerWallet.sc = 299;
        });
        changesOnlyGameData = true;
        RunUntil(static () => Pointed is not null);
        Assert.Equal("to the auctions", Pointed!.Name);
        Player.playerWallet.sc = 300;
        RunUntil(static () => Pointed is not { Name: "to the auctions" });
        Assert.Equal(City.GetBuildingViewByType(BuildingType.PAWNSHOP)!.modelComponent!.buildingModel, Pointed);
    }

    [Fact]
    public void In_the_shop_a_find_is_carried_to_the_counter_and_then_the_door_is_shown()
    {
        StartInCityWith(static state =>
        {
            Open(state, BuildingType.PAWNSHOP);
            // stores three items, of which only the second can be sold now: a collection needs the first, and the last one is dirty
            Give(state, "acoustic_guitar", "canvas_sneaker", "potted_cactus");
            state.playerInventory.itemsData[^1].state = ItemState.DIRTY;
        });
        var shop = GoInto<PawnshopBuildingMenu>(BuildingType.PAWNSHOP);
        RunUntil(static () => Pointed is not null);
        Assert.Equal("canvas_sneaker", Pointed!.Get<ItemCell>()!.runtimeItemData!.itemConfigId);
        // taps the slot to which the hand points, which must put the item there, like a tap on the item itself
        RunSteps(30);
        World.Tap(new(shop.GetSlots()[0].Rect.WorldBounds.Centre, 0));
        RunUntil(static () => Pointed is { Name: "leave" });
        Assert.Equal(["acoustic_guitar", "potted_cactus"], Player.playerInventory.itemsData.Select(static item => item.itemConfigId));
        AssertNobodyIsHeld();
    }

    [Fact]
    public void Whoever_is_shown_the_door_of_the_laundry_sees_at_once_what_is_clean()
    {
        StartInCityWith(static state =>
        {
            Open(state, BuildingType.CLEANING);
            state.playerInventory.itemsData = [new() { playerItemId = "sneaker", itemConfigId = "canvas_sneaker", state = ItemState.DIRTY }];
        });
        var menu = GoInto<CleaningController>(BuildingType.CLEANING);
        var machine = menu.Machines[0];
        Press(menu.inventory.uiItemList.optionalItemScrollView.myItems[0]);
        RunUntil(() => machine.machine.State == MachineState.Working);
        RunUntil(static () => Pointed is { Name: "leave" });
        RunUntil(() => machine.machine.State == MachineState.Ready);
        RunSteps(60);
        Assert.Equal(machine.ResultTarget, Pointed);
    }

    [Fact]
    public void Before_the_bidding_words_come_first_and_the_glove_last()
    {
        StartInCity();
        Enter();
        RunUntil(static () => Pages.currentPage == AuctionPages.Inspect && World.Current.Scenes.FindObject("hint") is not null);
        Assert.Null(Pointed);
        RunUntil(static () => Pointed is not null);
        Assert.Contains(Pointed!.Get<ItemView>(), Auction.GetCurrentUnit().GetItemViews());
        World.Tap(World.Cameras.ToScreen(Pointed.Get<ItemView>()!.GetCollider()!.Bounds.Centre));
        RunSteps(10);
        Assert.Null(Pointed);
        Assert.Null(World.Scenes.FindObject("hint"));
    }

    [Fact]
    public void Until_a_building_was_raised_its_steps_are_pointed_at_and_the_way_out_stays_open()
    {
        StartInCityWith(static state => state.playerTutorials.GetTutorialStageData(TutorialStageType.UpgradeBuildingMajor).hasComplete = false);
        OpenUpgrade(City.GetBuildingViewByType(BuildingType.DEPOSIT)!);
        RunUntil(static () => Pointed is not null);
        Assert.Equal(World.Scenes.Find<UpgradeBuildingView>()!.minorUpgradeView.upgradeBt.Object, Pointed);
        Assert.False(InteractionManager.Instance.InteractionEnabled);
        Press(World.Scenes.Find<UpgradeBuildingView>()!.Object.Find("window")!.GetAllInBranch<Button>().First(static button => button.Object.Name == "close"));
        RunUntil(static () => IsCityFree);
        RunSteps(30);
        AssertNobodyIsHeld();
    }

    [Fact]
    public void What_the_press_has_left_is_pointed_at_and_the_door_stays_open()
    {
        StartInCityWith(static state =>
        {
            Open(state, BuildingType.DISMANTLE);
            Give(state, "canvas_sneaker");
            state.playerWallet.hc = 100;
        });
        var menu = GoInto<DismantleBuildingMenu>(BuildingType.DISMANTLE);
        var press = menu.Machines[0];
        Press(menu.inventory.uiItemList.optionalItemScrollView.myItems[0]);
        RunUntil(() => press.machine.State == MachineState.Working);
        RunSteps(30);
        Press(press.hcCostButton.buttonUI.button);
        RunUntil(static () => Pointed is not null);
        Assert.StartsWith("collect ", Pointed!.Name, StringComparison.Ordinal);
        Assert.False(InteractionManager.Instance.InteractionEnabled);
        var door = World.Scenes.FindObject("leave")!.GetInBranch<Button>()!;
        RunUntil(() => door.CanBeTapped);
        Press(door);
        RunUntil(static () => IsCityFree);
        AssertNobodyIsHeld();
    }

    [Fact]
    public void A_reward_on_the_board_is_pointed_at_where_its_only_button_is()
    {
        StartInCityWith(static _ => { });
        Press(World.Scenes.Find<HubTasksIconController>()!);
        RunUntil(static () => Pointed is not null);
        Assert.Equal("collect", Pointed!.Name);
        Assert.False(World.Scenes.Find<PinnedToastNotificationController>()!.CurrentView!.CollectButton.Object.ActiveInHierarchy);
        AssertNobodyIsHeld();
    }

    [Fact]
    public void Who_hesitates_on_his_way_sees_what_leads_on_until_he_does_something()
    {
        StartInCity();
        Press(World.Scenes.FindObject("to the auctions")!.Get<Button>()!);
        WaitFor(MapPages.Map);
        RunSteps(480);
        Assert.Null(Pointed);
        FollowTheGlove();
        WaitFor(BaseGameplayPin.PAGE_GAMEPLAY_INFO);
        RunSteps(30);
        Assert.Null(Pointed);
        // opens a popup above a button that the Enter key presses; the key must not press that button any more
        Assert.NotNull(IdleTip.FindEnterButton());
        Send(new TriggerOpenPopup(PopupSettings.PageName));
        RunSteps(30);
        Assert.Null(IdleTip.FindEnterButton());
        Send(new TriggerClosePopup(closeAllPopups: true));
        FollowTheGlove();
        PlayUntil(static () => Pages.currentPage == AuctionPages.Auction, static _ => false);
        // waits for eleven seconds; the hand must not point at the bid button
        RunSteps(660);
        Assert.NotEqual("bid", Pointed?.Name);
        PlayUntil(static () => Pages.currentPage == AuctionPages.Haul, static _ => true);
        var haul = DataContainers.Get<RuntimeHaulScriptable>().Data;
        for (var loaded = haul.carItems.Count; haul.HasSpaceOnCar && loaded < haul.allItems.Count;)
        {
            FollowTheGlove();
            RunSteps(10);
            Assert.Equal(++loaded, haul.carItems.Count);
        }
        FollowTheGlove();
        // waits for the end of the auction, or for the question that appears if a collection needs an item left behind
        RunUntil(static () => Auction.isLeavingAuction || Pages.HasPopupOpen || Pages.currentPage == AuctionPages.HaulChoice);
    }

    [Fact]
    public void Who_hesitates_among_his_collections_sees_what_can_be_put_up_and_then_the_way_back()
    {
        StartInCityWith(static state =>
        {
            Open(state, BuildingType.COLLECTION);
            Give(state, "claw_hammer", "acoustic_guitar");
        });
        HelperCity.GoDirectlyTo(BuildingType.COLLECTION, true, true);
        WaitFor(CollectionPages.Building);
        // remembers the position of the list, which must not change when the hand appears
        RunSteps(60);
        var list = World.Scenes.Find<CollectionsBuildingMenu>()!.GetCollectionScrollView().GetScroller();
        var scrollPosition = list.Position;
        RunUntil(static () => Pointed is not null);
        RunSteps(10);
        Assert.Equal(scrollPosition, list.Position);
        for (var taps = 0; taps < 12 && !IsCityFree; taps++)
        {
            FollowTheGlove();
            RunSteps(180);
        }
        Assert.Empty(Player.playerInventory.itemsData);
        AssertNobodyIsHeld();
    }

    [Fact]
    public void Who_hesitates_before_a_box_or_a_new_collection_sees_the_way_on()
    {
        StartInCity();
        var closed = new MysteryBoxData
        {
            mysteryboxConfigId = "bronze_box",
            rewards = [new() { rewardType = EnumType.CURRENCY, rewardSubType = "SC", value = 50 }],
        }.OpenBox();
        FollowTheGlove();
        RunUntil(() => closed.IsCompleted);
        Send(new OnNewItemsInInventory([DataContainers.Get<DatabaseItemsScriptable>().CreateRuntimeItemById("knight_helmet")]));
        RunUntil(static () => RuntimeCollectionScriptableData.globalCollectionPageIsOpen);
        FollowTheGlove();
        RunUntil(static () => !RuntimeCollectionScriptableData.globalCollectionPageIsOpen);
        RunSteps(60);
        AssertNobodyIsHeld();
    }

    void FollowTheGlove()
    {
        RunUntil(static () => Pointed is not null);
        RunSteps(10);
        FollowTutorialGlove(World.Scenes.Find<HandObjectEffect>()!);
    }
}
