using Tests.Game.City;

namespace Tests.Game.Auction;

/// <summary>Tests the animations in which the items of a unit are collected after it was sold.</summary>
public sealed class ItemCollectionTests() : AuctionGameTest(SamplePlayerProgress.Middle)
{
    /// <summary>An item of a collection, which is therefore presented when it is collected.</summary>
    const string CollectionItemId = "felt_slippers";

    AuctionCollectView CollectView => World.Scenes.Find<AuctionCollectView>()!;

    bool IsUnitResultOpen => CollectView.unitResultsView.resultsPage.isPageEnabled;

    bool CanPressCollectAll => CollectView.collectAllButton.button is { IsInteractableInHierarchy: true, CanBeTapped: true };

    /// <summary>The open page that presents an item.</summary>
    NewItemCollected CurrentItemPage => World.Scenes.FindAll<NewItemCollected>().Find(static page => page.uiPage.isPageEnabled)!;

    /// <summary>Buys the current unit, and waits until the game begins to remove its trash.</summary>
    void BuyUnit() => PlayUntil(() => CollectView?.controller.isBulkCollecting == true, wantsUnit: static _ => true);

    /// <summary>Buys the current unit, waits until its trash has been removed, and presses the button that collects all items.</summary>
    void BuyUnitAndCollectAll()
    {
        BuyUnit();

        // the bar must not show the value of the previous unit any more
        Assert.Equal(0, CollectView.resultsGroup.valueBar.GetFillBarValue());
        AssertTrashFliesAwayBelowItem();
        Press(CollectView.collectAllButton);
        Assert.True(CollectView.collectingAll);
    }

    /// <summary>Puts an item on top of the trash, and waits until the trash has been removed. The item must then lie on the floor.</summary>
    void AssertTrashFliesAwayBelowItem()
    {
        var (item, floorHeight) = StackItemOnTrash();

        // the trash must not come so near to the camera that it appears large
        const float largestAllowedSize = 0.6f;
        RunUntil(() =>
        {
            Assert.InRange(GetLargestTrashSize(), 0, largestAllowedSize);
            return CanPressCollectAll;
        });
        Assert.Equal(floorHeight, item.GetCollider()!.WorldBounds.Min.Y, 0.01f);
    }

    /// <summary>Stacks an item on two pieces of trash. Returns the item and the height at which it stood before.</summary>
    static (ItemView Item, float Height) StackItemOnTrash()
    {
        // chooses among the items that stand on the floor, with nothing on top of them
        var itemsOnFloor = Auction.GetCurrentUnit().GetItemViews()
            .FindAll(static view => view is { startedCollecting: false, box: null, stackParent: null, stackedItems.Count: 0 });
        var trash = itemsOnFloor.Where(static view => view.itemData!.isTrash).Take(2);
        var topItem = itemsOnFloor.Find(static view => !view.itemData!.isTrash)!;
        var floorHeight = topItem.GetCollider()!.WorldBounds.Min.Y;

        // puts one item after the other on top of the stack
        var stackHeight = floorHeight;
        ItemView? itemBelow = null;
        foreach (var itemView in trash.Append(topItem))
        {
            var wayUp = stackHeight - itemView.GetCollider()!.WorldBounds.Min.Y;
            itemView.Object.Position += new Vector3(0, wayUp, 0);
            stackHeight = itemView.GetCollider()!.WorldBounds.Max.Y;

            itemBelow?.AddItemToStack(itemView);
            itemBelow = itemView;
        }

        return (topItem, floorHeight);
    }

    /// <summary>Returns how large the trash that flies away appears to the player: the largest ratio between its size and its distance.</summary>
    float GetLargestTrashSize()
    {
        var flyingTrash = Auction.GetCurrentUnit().GetItemViews()
            .FindAll(static view => view is { startedCollecting: true, itemData.isTrash: true, Object.IsActiveInHierarchy: true });
        return flyingTrash.Select(GetApparentSize).DefaultIfEmpty().Max();

        float GetApparentSize(ItemView trash)
        {
            var bounds = trash.GetCollider()!.WorldBounds;
            return bounds.Size.Length() / Vector3.Distance(bounds.Centre, World.Cameras.CurrentView.Position);
        }
    }

    [Fact]
    public void Skipping_an_item_after_collect_all_leads_directly_to_the_unit_result()
    {
        StartInCity();
        GiveMoneyAndEnergy();

        // the player must win every unit
        PreventKicks();
        EnterAuction("coast_7");
        var presentationCount = 0;
        for (var unit = 0; unit < 3; unit++)
        {
            BuyUnitAndCollectAll();

            // if the unit has no item that the game presents, its result opens at once
            RunUntil(() => Pages.IsTopPopup(AuctionPageNames.NewItem) || IsUnitResultOpen);
            if (!Pages.HasPopupOpen)
                continue;

            presentationCount++;
            var itemPage = CurrentItemPage;
            RunSeconds(0.5f);
            AssertOpenChestFitsInto(itemPage.boxModel);
            if (presentationCount == 1)
                AssertFirstTapShowsItem(itemPage, isAfterBoxAnimation: true);
            if (presentationCount == 2)
                AssertFirstTapShowsItem(itemPage, isAfterBoxAnimation: false);
            AssertSkipLeadsToUnitResult(itemPage);
        }

        // at least one unit must have had such an item
        Assert.NotEqual(0, presentationCount);
    }

    /// <summary>Skips the presentation of an item. The result of the unit must appear, and no further item may be presented over it.</summary>
    void AssertSkipLeadsToUnitResult(NewItemCollected page)
    {
        Press(page.skipButton.Get<Button>()!);
        RunUntil(() => IsUnitResultOpen);
        RunSteps(200);
        Assert.False(Pages.HasPopupOpen);
    }

    /// <summary>Taps the screen at every twelfth step until the page shows a box. Items without a box come first, and each tap leads on from one.</summary>
    void TapUntilBoxAppears(NewItemCollected page)
    {
        var steps = 0;
        RunUntil(() =>
        {
            var isBoxVisible = page.boxRenderTexture.IsActiveSelf;
            if (isBoxVisible)
                return true;

            steps++;
            if (steps % 12 == 0)
                TapMiddleOfScreen();
            return false;
        });
    }

    /// <summary>Taps while an item rises from its box, or just after that animation has ended. The first tap must show the item's card.</summary>
    void AssertFirstTapShowsItem(NewItemCollected page, bool isAfterBoxAnimation)
    {
        TapUntilBoxAppears(page);

        // waits until the item rises from the box, or until the animation has ended and the box disappears
        RunSteps(100);
        if (isAfterBoxAnimation)
            RunUntil(() => !page.boxRenderTexture.IsActiveSelf);

        // the tap must show the card, and neither close the page nor lead on to the next item
        var item = page.uiItemCard.runtimeItemData;
        TapMiddleOfScreen();
        RunSteps(12);
        Assert.Equal(AuctionPageNames.NewItem, Pages.GetCurrentPopup());
        Assert.Equal(item, page.uiItemCard.runtimeItemData);
        Assert.True(page.itemInfoTransition.hasEntered);
    }

    /// <summary>Checks that a picture has enough space for an open chest, whose lid opens wider than the flaps of other boxes.</summary>
    static void AssertOpenChestFitsInto(Ui3DModelView picture)
    {
        // shows a chest, and opens its lid by 105 degrees
        var chest = picture.ModelView;
        chest.ModelName = "box_collection";
        var lid = chest.FindPart("lid")!;
        lid.LocalEulerAngles = new(-105, 0, 0);

        // no corner of the lid may lie above the upper edge of the picture, or below the lower one
        var view = GetPictureView(picture);
        var upperEdge = view.Height / 2;
        var lidMesh = chest.Model.GetPartMesh(chest.Model.FindPartIndex("lid"), chest.ModelStateName);
        Assert.All(lidMesh.Vertices, vertex =>
        {
            var corner = Vector3.Transform(vertex.Position, lid.LocalToWorld);
            var heightAboveMiddle = Vector3.Dot(corner - view.Position, view.Up);
            Assert.InRange(heightAboveMiddle, -upperEdge, upperEdge);
        });
    }

    /// <summary>Returns from where a picture shows its model, and how much of the space around it.</summary>
    static CameraView GetPictureView(Ui3DModelView picture)
    {
        var model = picture.ModelView.Model;
        var (turn, tilt) = ModelPictureRenderer.GetBestViewDegrees(model);
        return ModelPictureRenderer.CreateViewOfMesh(model.GetMesh(picture.ModelView.ModelStateName), turn, tilt, margin: picture.Margin);
    }

    [Fact]
    public void Skipping_a_rivals_item_also_skips_the_other_items_of_the_unit()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        EnterAuction("coast_7");

        // leaves the unit to a rival, and waits for all animations until the first item is presented
        neverSkipsAnimations = true;
        PlayUntil(static () => Pages.IsTopPopup(AuctionPageNames.NewItem));
        RunSteps(40);

        // skips this item; the game must then also skip the rest of the collection
        Press(CurrentItemPage.skipButton.Get<Button>()!);
        RunSteps(4);
        Assert.True(CollectView.controller.skipCollect);
    }

    [Fact]
    public void Skipping_before_the_item_presentation_shows_only_the_unit_result()
    {
        StartInCity();
        GiveMoneyAndEnergy();

        // puts an item of a collection into the unit, but not into a box
        Auction.forcedItems = [new() { itemConfigId = CollectionItemId, price = 40 }];
        EnterAuction();

        // after the purchase, the question whether to quit the game must mention the new items
        AssertQuitQuestionText("quit_auction");
        BuyUnitAndCollectAll();
        AssertQuitQuestionText("quit_with_finds");

        // waits until all loose items are collected, which neither lie in a box nor are a box with items. The item that would be presented next stays visible
        var looseItems = Auction.GetCurrentUnit().GetItemViews().FindAll(static view => !view.IsBoxWithItem && view.box is null);
        var itemToPresent = looseItems.Find(static view => view.itemData!.itemConfigId == CollectionItemId)!;
        RunUntil(() => looseItems.TrueForAll(static view => view.startedCollecting));
        Assert.True(itemToPresent.Object.IsActiveInHierarchy);

        // after "skip", the item must disappear without a presentation, and its value must count
        Press(CollectView.skipButton);
        RunUntil(() => IsUnitResultOpen);
        RunSteps(200);
        Assert.False(Pages.HasPopupOpen);
        Assert.False(itemToPresent.Object.IsActiveInHierarchy);
        Assert.Equal(Auction.GetCurrentUnit().GetOwnedValue(), CollectView.resultsGroup.currentValue);
    }

    /// <summary>Opens the popup that asks whether the player wants to quit the game, checks its text, and closes it.</summary>
    void AssertQuitQuestionText(string key)
    {
        var question = World.Scenes.Find<QuitGamePopup>(withInactive: true)!;
        question.thisPopup.DoPageOpen();
        Assert.Equal(StringTables.Get(TextTables.Auction, key), question.warningText.Content);
        question.ClosePopup();
    }

    [Fact]
    public void Collect_all_counts_car_parts_that_are_already_being_collected_only_once()
    {
        StartInCity();
        GiveMoneyAndEnergy();

        // puts five car parts into the unit
        const string carPartId = "car_wheel";
        Auction.forcedItems = [.. Enumerable.Range(0, 5).Select(static _ => new RuntimeItemData { itemConfigId = carPartId, price = 40 })];
        EnterAuction();
        BuyUnit();
        RunUntil(() => CanPressCollectAll);

        // taps a car part on which nothing else lies; the game then collects the other car parts, too, one after the other
        var carParts = Auction.GetCurrentUnit().GetItemViews().FindAll(static view => view.itemData!.itemConfigId == carPartId);
        var tappedPart = carParts.Find(static view => view.stackedItems.Count == 0)!;
        Send(new OnAuctionItemClicked(tappedPart));

        // presses the button "collect all" as soon as the game has begun to collect the second car part
        RunUntil(() => carParts.Count(static view => view.startedCollecting) == 2);
        Press(CollectView.collectAllButton);

        // the result must contain the value of each item once
        PlayUntil(() => IsUnitResultOpen);
        Assert.Equal(Auction.GetCurrentUnit().GetOwnedValue(), CollectView.resultsGroup.currentValue);
    }

    [Fact]
    public void Collect_all_while_a_box_opens_shows_items_before_the_unit_result()
    {
        StartInCity();
        GiveMoneyAndEnergy();

        // puts three items of a collection into the unit, the first of them in a box
        Auction.forcedItems = [.. Enumerable.Range(0, 3)
            .Select(static index => new RuntimeItemData { itemConfigId = CollectionItemId, price = 40, isPackedInBox = index == 0 })];

        PreventKicks();
        EnterAuction();
        BuyUnit();
        RunUntil(() => CanPressCollectAll);
        var collectAllPosition = CollectView.collectAllButton.Rect.WorldBounds.Centre;

        // taps twice where the button "collect all" was before the presentation of an item; this must only close the presentation
        PresentItemWithoutBox();
        World.TapAt(collectAllPosition);
        RunSteps(12);
        World.TapAt(collectAllPosition);
        RunSeconds(1);
        Assert.Equal("", Pages.GetCurrentPopup());
        Assert.False(CollectView.collectingAll);

        // taps the button while a box opens; its item must then be presented before the result
        var box = Auction.GetCurrentUnit().GetItemViews().Find(static view => view.IsBoxWithItem)!;
        Send(new OnItemCollectAttempt(box, isPlayer: true));
        World.TapAt(collectAllPosition);
        RunSteps(400);
        Assert.True(CollectView.collectingAll);
        World.TapAt(collectAllPosition);
        RunSteps(200);
        Assert.Equal(AuctionPageNames.NewItem, Pages.GetCurrentPopup());
        Assert.False(IsUnitResultOpen);
    }

    /// <summary>Collects an item of a collection that isn't in a box, and waits until the game presents it.</summary>
    void PresentItemWithoutBox()
    {
        var item = Auction.GetCurrentUnit().GetItemViews().Find(static view => view is { box: null, itemData.itemConfigId: CollectionItemId })!;
        Send(new OnItemCollectAttempt(item, isPlayer: true));
        RunUntilPopupOpens(AuctionPageNames.NewItem);
        RunSteps(40);
    }

    [Fact]
    public void Presentation_of_a_rivals_item_shows_the_rivals_name()
    {
        StartInCity();
        GiveMoneyAndEnergy();

        // puts an item of a collection into a box in the unit, because the game presents such items when a rival opens the box
        Auction.forcedItems = [new() { itemConfigId = CollectionItemId, price = 40, isPackedInBox = true }];
        EnterAuction();

        // leaves the unit to a rival, and waits for all animations until the item is presented
        neverSkipsAnimations = true;
        PlayUntil(static () => Pages.IsTopPopup(AuctionPageNames.NewItem));

        // the page must name the rival
        var buyer = Auction.characterData[Auction.GetCurrentUnit().GetBuyer()];
        var winnerText = CurrentItemPage.winnerText;
        Assert.True(winnerText.Object.IsActiveInHierarchy);
        Assert.Contains(HelperCore.GetLocalizedCharacterName(buyer.characterType).GetText(), winnerText.Content);
    }
}
