using Tests.Game.Auction;
using Tests.Game.City;
using Vantor.Cleanning;

namespace Tests.Game.Tutorial;

/// <summary>Tests the pointing hand that helps players who hesitate: when it appears, where it points, and when it disappears.</summary>
public sealed class TipTests : AuctionGameTest
{
    /// <summary>The object at which the pointing hand of the current tip points. Null if no hand is visible.</summary>
    static SceneObject? TipTarget
    {
        get
        {
            var hand = World.Current.Scenes.Find<HandObjectEffect>();
            return hand is { handContent.Object.IsActiveInHierarchy: true } ? hand.effectReferences.targetObject : null;
        }
    }

    /// <summary>Returns the distance on the screen between the hand and the 3D object at which it points, in pixels.</summary>
    static float GetHandDistance()
    {
        var hand = World.Current.Scenes.Find<HandObjectEffect>()!.handContent.Object.Position;
        var target = World.Current.Cameras.WorldToScreen(TipTarget!.Position);
        return Vector2.Distance(new(hand.X, hand.Y), new(target.X, target.Y));
    }

    static void RepairBuilding(PlayerData state, BuildingType type) =>
        state.playerCity.buildingsData.Find(building => building.buildingType == type)!.cityBuildingStatus = BuildingStatus.NORMAL;

    static void SetStoredItems(PlayerData state, params string[] itemConfigIds) =>
        state.playerInventory.itemsData = [.. itemConfigIds.Select(static id =>
            new RuntimeItemData { playerItemId = id, itemConfigId = id, appraisalStatus = AppraisalStatus.UNAPPRAISABLE, price = 40 })];

    /// <summary>The object of the city that the player taps to enter this building.</summary>
    static SceneObject GetBuildingModel(BuildingType type) => City.GetBuildingViewByType(type)!.modelComponent!.buildingModel!;

    /// <summary>Returns to the city, and checks that no tip is left there, and that the player can tap everything.</summary>
    void AssertCityIsUsable()
    {
        for (var pages = 0; pages < 3 && !IsCityIdle; pages++)
            GoBack();
        RunUntil(static () => IsCityIdle);
        Assert.Null(TipTarget);
        Assert.True(InteractionManager.Instance.InteractionEnabled);
    }

    /// <summary>Enters a building, and returns its menu when it has opened completely.</summary>
    T EnterBuilding<T>(BuildingType type) where T : BaseBuildingMenu
    {
        EnterBuilding(type);
        RunUntil(static () => World.Current.Scenes.Find<T>() is { Object.IsActiveInHierarchy: true });
        RunSeconds(1.5f);
        return World.Scenes.Find<T>()!;
    }

    [Fact]
    public void City_tip_points_at_the_pawnshop_while_an_item_can_be_sold()
    {
        StartInCityWith(static state =>
        {
            RepairBuilding(state, BuildingType.PAWNSHOP);
            SetStoredItems(state, "canvas_sneaker", "acoustic_guitar");
        });

        // the player has eight seconds to do something before the tip appears
        RunSeconds(8);
        Assert.Null(TipTarget);
        RunUntil(static () => TipTarget is not null);
        Assert.Equal(GetBuildingModel(BuildingType.PAWNSHOP), TipTarget);

        // while this tip is visible, also checks how it reacts to the window's size and to popups
        AssertHandFollowsWindowSize();
        AssertPopupHidesTip();
        AssertTipSuggestsNoGemPrice();

        // removes the item that can be sold. A collection needs the other one, so the tip must now suggest an auction
        Player.playerInventory.itemsData.RemoveAt(0);
        RunUntil(static () => TipTarget is not null);
        Assert.Equal("to the auctions", TipTarget!.Name);

        // the tip must prefer a building whose construction is finished, and then point at the auctions again
        AssertTipPointsAtFinishedLaundry();
        RunUntil(static () => TipTarget is { Name: "to the auctions" });

        // the hand must disappear when the player does what it shows
        Press(TipTarget.Get<Button>()!);
        WaitForPage(MapPageNames.Map);
        Assert.Null(TipTarget);
    }

    /// <summary>Makes the window smaller. The hand must still be about as far from its target as before.</summary>
    void AssertHandFollowsWindowSize()
    {
        var distance = GetHandDistance();
        World.Ui.ScreenSizeInPixels = new(1024, 768);
        RunSteps(5);
        Assert.InRange(GetHandDistance(), distance * 0.6f, distance * 1.4f);
    }

    void AssertPopupHidesTip()
    {
        Send(new TriggerOpenPopup(PopupSettings.PageName));
        RunSteps(10);
        Assert.Null(TipTarget);
    }

    /// <summary>Opens a popup that sells bus tickets for gems. The tip must not suggest to buy them. Then closes all popups.</summary>
    void AssertTipSuggestsNoGemPrice()
    {
        const int enoughGems = 1000;
        Player.playerWallet.Gems += enoughGems;
        CityPages.OpenPopup(CityPages.BuyTicketsPopup);
        RunSeconds(1);
        var suggestedButton = IdleTip.FindButtonForEnterKey();
        Assert.Null(suggestedButton);

        // takes the gems back, because the server doesn't know them
        Player.playerWallet.Gems -= enoughGems;
        Send(new TriggerClosePopup(closeAllPopups: true));
    }

    /// <summary>Checks that the tip points at a building whose construction is finished. Uses the laundry for this, and restores it afterwards.</summary>
    void AssertTipPointsAtFinishedLaundry()
    {
        var laundry = City.GetBuildingViewByType(BuildingType.CLEANING)!.buildingSaveData!;
        var originalStatus = laundry.cityBuildingStatus;
        var originalEnd = laundry.endDateTime;

        // its construction has ended a minute ago, but the player hasn't tapped the building since then
        laundry.cityBuildingStatus = BuildingStatus.BUILDING;
        laundry.endDateTime = GameTimeController.GetServerCurrentTime().AddMinutes(-1);
        RunUntil(static () => TipTarget == GetBuildingModel(BuildingType.CLEANING));

        laundry.cityBuildingStatus = originalStatus;
        laundry.endDateTime = originalEnd;
    }

    [Theory]
    [InlineData] // the player has no items
    [InlineData("canvas_sneaker")] // the tips must be the same for a player who has an item to sell
    public void City_tip_points_at_the_ruined_pawnshop_once_its_repair_is_affordable(params string[] itemConfigIds)
    {
        const int RepairPrice = 300;
        StartInCityWith(state =>
        {
            SetStoredItems(state, itemConfigIds);
            state.playerWallet.Coins = RepairPrice - 1;
        });

        // while one coin is missing, the tip must point at the button for auctions
        RunUntil(static () => TipTarget is not null);
        Assert.Equal("to the auctions", TipTarget!.Name);

        // gives the player this coin, of which the server doesn't know. The tip must now point at the pawnshop
        changesOnlyClientData = true;
        Player.playerWallet.Coins = RepairPrice;
        RunUntil(static () => TipTarget is not { Name: "to the auctions" });
        Assert.Equal(GetBuildingModel(BuildingType.PAWNSHOP), TipTarget);
    }

    [Fact]
    public void Pawnshop_tip_points_at_a_sellable_item_and_then_at_the_exit()
    {
        StartInCityWith(static state =>
        {
            RepairBuilding(state, BuildingType.PAWNSHOP);

            // only the sneaker can be sold, because a collection needs the guitar, and the cactus is dirty
            SetStoredItems(state, "acoustic_guitar", "canvas_sneaker", "potted_cactus");
            state.playerInventory.itemsData[^1].state = ItemState.DIRTY;
        });
        var shop = EnterBuilding<PawnshopBuildingMenu>(BuildingType.PAWNSHOP);
        RunUntil(static () => TipTarget is not null);
        Assert.Equal("canvas_sneaker", TipTarget!.Get<ItemCell>()!.runtimeItemData!.itemConfigId);

        // the hand drags this item to the first slot. A tap on this slot must also put the item there
        RunSeconds(0.5f);
        World.Tap(new(shop.GetSlots()[0].Rect.WorldBounds.Centre, 0));

        // now nothing else can be sold, so the hand must point at the exit
        RunUntil(static () => TipTarget is { Name: "leave" });
        Assert.Equal(["acoustic_guitar", "potted_cactus"], Player.playerInventory.itemsData.Select(static item => item.itemConfigId));
        AssertCityIsUsable();
    }

    [Fact]
    public void Laundry_tip_moves_from_the_exit_to_a_newly_cleaned_item()
    {
        StartInCityWith(static state =>
        {
            RepairBuilding(state, BuildingType.CLEANING);
            state.playerInventory.itemsData = [new() { playerItemId = "sneaker", itemConfigId = "canvas_sneaker", state = ItemState.DIRTY }];
        });

        // taps the player's only item, which puts it into the first washing machine
        var menu = EnterBuilding<CleaningController>(BuildingType.CLEANING);
        var slot = menu.Machines[0];
        var dirtySneaker = menu.inventory.uiItemList.optionalItemScrollView.myItems[0];
        Press(dirtySneaker);

        // while the machine is working, there is nothing to do in the laundry, so the tip must point at the exit
        RunUntil(() => slot.machine.State == WorkshopMachineState.Working);
        RunUntil(static () => TipTarget is { Name: "leave" });

        // when the item is clean, the tip must point at it
        RunUntil(() => slot.machine.State == WorkshopMachineState.Finished);
        RunSeconds(1);
        Assert.Equal(slot.ResultTapTarget, TipTarget);
    }

    [Fact]
    public void Item_inspection_shows_a_text_hint_before_the_pointing_hand()
    {
        StartInCity();
        EnterAuction();

        // the text must appear first, and later the hand, which points at one of the items
        RunUntil(static () => Pages.currentPage == AuctionPageNames.Inspect && World.Current.Scenes.FindObject("hint") is not null);
        Assert.Null(TipTarget);
        RunUntil(static () => TipTarget is not null);
        var item = TipTarget!.Get<ItemView>()!;
        Assert.Contains(item, Auction.GetCurrentUnit().GetItemViews());

        // both must disappear when the player taps the item
        var itemPosition = World.Cameras.WorldToScreen(item.GetCollider()!.WorldBounds.Centre);
        World.Tap(itemPosition);
        RunSteps(10);
        Assert.Null(TipTarget);
        Assert.Null(World.Scenes.FindObject("hint"));
    }

    [Fact]
    public void Upgrade_tip_points_at_the_upgrade_button_without_blocking_the_close_button()
    {
        // the tip only helps players who haven't completed this tutorial yet
        StartInCityWith(static state => state.playerTutorials.GetTutorialStageData(TutorialStageType.UpgradeBuildingMajor).hasComplete = false);
        OpenUpgradePopup(City.GetBuildingViewByType(BuildingType.DEPOSIT)!);

        // the tip must point at the button that buys the next upgrade
        RunUntil(static () => TipTarget is not null);
        var popup = World.Scenes.Find<UpgradeBuildingView>()!;
        var upgradeButton = popup.minorUpgradeView.upgradeBt;
        Assert.Equal(upgradeButton.Object, TipTarget);

        // the tip blocks taps on most other objects, but not on the button that closes the popup
        Assert.False(InteractionManager.Instance.InteractionEnabled);
        var closeButton = popup.Object.Find("window")!.GetAllInBranch<Button>().First(static button => button.Object.Name == "close");
        Press(closeButton);
        RunUntil(static () => IsCityIdle);
        RunSeconds(0.5f);
        AssertCityIsUsable();
    }

    [Fact]
    public void Scrapyard_tip_points_at_the_result_and_lets_the_player_leave()
    {
        StartInCityWith(static state =>
        {
            RepairBuilding(state, BuildingType.DISMANTLE);
            SetStoredItems(state, "canvas_sneaker");
            state.playerWallet.Gems = 100;
        });

        // taps the player's only item, which puts it into the first machine. Then pays gems, so that the machine finishes at once
        var menu = EnterBuilding<DismantleBuildingMenu>(BuildingType.DISMANTLE);
        var slot = menu.Machines[0];
        var item = menu.inventory.uiItemList.optionalItemScrollView.myItems[0];
        Press(item);
        RunUntil(() => slot.machine.State == WorkshopMachineState.Working);
        RunSeconds(0.5f);
        var finishButton = slot.hcCostButton.buttonUI.button;
        Press(finishButton);

        // the tip must point at the button that collects the result
        RunUntil(static () => TipTarget is not null);
        Assert.StartsWith("collect ", TipTarget!.Name, StringComparison.Ordinal);

        // the tip blocks taps on most other objects, but not on the door
        Assert.False(InteractionManager.Instance.InteractionEnabled);
        var door = World.Scenes.FindObject("leave")!.GetInBranch<Button>()!;
        RunUntil(() => door.CanBeTapped);
        Press(door);
        RunUntil(static () => IsCityIdle);
        AssertCityIsUsable();
    }

    [Fact]
    public void Tip_on_the_task_board_points_at_the_only_collect_button()
    {
        // without further changes, this player has exactly one reward to collect on the task board
        StartInCityWith(prepare: static _ => { });

        // opens the task board, where the tip must point at the button that collects the reward
        Press(World.Scenes.Find<HubTasksIconController>()!);
        RunUntil(static () => TipTarget is not null);
        Assert.Equal("collect", TipTarget!.Name);

        // in the city, a notice about this task has the same button, which must be hidden while the board is open
        var taskNotice = World.Scenes.Find<PinnedToastNotificationController>()!.CurrentView!;
        Assert.False(taskNotice.CollectButton.Object.IsActiveInHierarchy);
        AssertCityIsUsable();
    }

    [Fact]
    public void Idle_tip_shows_each_next_step_from_the_map_to_the_haul()
    {
        StartInCity();
        Press("to the auctions");
        WaitForPage(MapPageNames.Map);

        // on the map, the tip must point at an auction, but not in the first eight seconds
        RunSeconds(8);
        Assert.Null(TipTarget);
        WaitAndFollowTip();
        WaitForPage(BaseGameplayPin.PAGE_GAMEPLAY_INFO);
        RunSeconds(0.5f);
        Assert.Null(TipTarget);

        AssertPopupDisablesEnterKey();

        // the next tip must lead into the auction. There, the hand must not point at the bid button, even after eleven seconds
        WaitAndFollowTip();
        PlayUntilPage(AuctionPageNames.Auction);
        RunSeconds(11);
        Assert.NotEqual("bid", TipTarget?.Name);

        // after the auction, the tips must show how to load the car, and then how to leave
        PlayUntilPage(AuctionPageNames.Haul, wantsUnit: static _ => true);
        AssertTipsLoadCar();
        WaitAndFollowTip();

        // if a collection needs an item that is left behind, a question appears before the auction ends
        RunUntil(static () => Auction.isLeavingAuction || Pages.HasPopupOpen || Pages.currentPage == AuctionPageNames.HaulChoice);
    }

    /// <summary>Checks that the Enter key doesn't press a button on the page while a popup is open above it.</summary>
    void AssertPopupDisablesEnterKey()
    {
        Assert.NotNull(IdleTip.FindButtonForEnterKey());
        Send(new TriggerOpenPopup(PopupSettings.PageName));
        RunSeconds(0.5f);
        Assert.Null(IdleTip.FindButtonForEnterKey());
        Send(new TriggerClosePopup(closeAllPopups: true));
    }

    /// <summary>Follows the tips until the car is full or all items are loaded. Each tip must load one item.</summary>
    void AssertTipsLoadCar()
    {
        var haul = GameData.Haul;
        while (haul.HasSpaceOnCar && haul.carItems.Count < haul.allItems.Count)
        {
            var loadedCount = haul.carItems.Count;
            WaitAndFollowTip();
            RunSteps(10);
            Assert.Equal(loadedCount + 1, haul.carItems.Count);
        }
    }

    [Fact]
    public void Collections_tip_points_at_items_to_place_and_then_at_the_exit()
    {
        StartInCityWith(static state =>
        {
            RepairBuilding(state, BuildingType.COLLECTION);
            SetStoredItems(state, "claw_hammer", "acoustic_guitar");
        });
        EnterBuilding(BuildingType.COLLECTION);
        WaitForPage(CollectionPageNames.MainPage);
        AssertCollectionsStayWhenHandAppears();

        // does what the hand shows until it has led back to the city
        for (var taps = 0; taps < 12 && !IsCityIdle; taps++)
        {
            WaitAndFollowTip();
            RunSeconds(3);
        }

        // both items must now be in their collections
        Assert.Empty(Player.playerInventory.itemsData);
        AssertCityIsUsable();
    }

    /// <summary>Waits until the pointing hand appears. The list of collections must not scroll then.</summary>
    void AssertCollectionsStayWhenHandAppears()
    {
        RunSeconds(1);
        var list = World.Scenes.Find<CollectionsBuildingMenu>()!.GetCollectionScrollView().GetScroller();
        var scrollPosition = list.Position;
        RunUntil(static () => TipTarget is not null);
        RunSteps(10);
        Assert.Equal(scrollPosition, list.Position);
    }

    [Fact]
    public void Idle_tip_shows_how_to_leave_mystery_boxes_and_new_collections()
    {
        StartInCity();

        // opens a mystery box with 50 coins
        var mysteryBox = new MysteryBoxData
        {
            mysteryboxConfigId = "bronze_box",
            rewards = [new() { rewardType = EnumType.CURRENCY, rewardSubType = "SC", value = 50 }],
        };
        var boxOpening = mysteryBox.OpenBox();

        // the tip must show how to close the box
        WaitAndFollowTip();
        RunUntil(() => boxOpening.IsCompleted);

        // adds the first item of a collection, which opens the popup about new collections
        Send(new OnNewItemsInInventory([GameData.Items.CreateRuntimeItemById("knight_helmet")]));
        RunUntil(static () => RuntimeCollectionScriptableData.globalCollectionPageIsOpen);

        // the tip must show how to close this popup, too
        WaitAndFollowTip();
        RunUntil(static () => !RuntimeCollectionScriptableData.globalCollectionPageIsOpen);
        RunSeconds(1);
        AssertCityIsUsable();
    }

    /// <summary>Waits until a tip appears, and does what its pointing hand shows.</summary>
    void WaitAndFollowTip()
    {
        RunUntil(static () => TipTarget is not null);
        RunSteps(10);
        PerformShownGesture(World.Scenes.Find<HandObjectEffect>()!);
    }
}
