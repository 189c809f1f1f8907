using Tests.Game.City;

namespace Tests.Game.Auction;

/// <summary>Tests the animations in which the items of a unit are collected after it was sold.</summary>
public sealed class ItemCollectionTests() : AuctionGameTest(SamplePlayerProgress.Middle)
{
    AuctionCollectView CollectView => World.Scenes.Find<AuctionCollectView>()!;

    void BuyUnitAndCollectAll()
    {
        PlayUntil(() => CollectView?.controller.isBulkCollecting == true, static _ => true);
        var (itemView, floor) = StackItemOnTrash();
        RunUntil(() =>
        {
            Assert.InRange(GetLargestTrashSize(), 0, 0.6f);
            return CollectView.collectAllButton.button is { IsInteractableInHierarchy: true, CanBeTapped: true };
        });
        Assert.Equal(floor, itemView.GetCollider()!.WorldBounds.Min.Y, 0.01f);
        Press(CollectView.collectAllButton);
        Assert.True(CollectView.collectingAll);
    }

    /// <summary>Stacks an item on two pieces of trash. Returns the item and the height at which it stood before.</summary>
    static (ItemView Item, float Height) StackItemOnTrash()
    {
        var loose = Auction.GetCurrentUnit().GetItemViews()
            .FindAll(static view => view is { startedCollecting: false, box: null, stackParent: null, stackedItems.Count: 0 });
        var foundView = loose.Find(static view => !view.itemData!.isTrash)!;
        var (floor, below) = (foundView.GetCollider()!.WorldBounds.Min.Y, (ItemView?)null);
        foreach (var itemView in loose.Where(static view => view.itemData!.isTrash).Take(2).Append(foundView))
        {
            var top = below?.GetCollider()!.WorldBounds.Max.Y ?? floor;
            itemView.Object.Position += new Vector3(0, top - itemView.GetCollider()!.WorldBounds.Min.Y, 0);
            below?.AddItemToStack(itemView);
            below = itemView;
        }
        return (foundView, floor);
    }

    /// <summary>Returns how large the collected trash appears on the screen: the largest size divided by the distance from the camera.</summary>
    float GetLargestTrashSize() => Auction.GetCurrentUnit().GetItemViews()
        .Where(static view => view is { startedCollecting: true, itemData.isTrash: true, Object.IsActiveInHierarchy: true })
        .Select(static view => view.GetCollider()!.WorldBounds)
        .Select(box => box.Size.Length() / Vector3.Distance(box.Centre, World.Cameras.CurrentView.Position)).DefaultIfEmpty().Max();

    [Fact]
    public void Skipping_an_item_after_collect_all_leads_directly_to_the_unit_result()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        EnterAuction("coast_7");
        var skipped = 0;
        for (var unit = 0; unit < 3; unit++)
        {
            BuyUnitAndCollectAll();
            RunUntil(() => Pages.GetCurrentPopup() == AuctionPageNames.NewItem || CollectView.unitResultsView.resultsPage.isPageEnabled);
            if (!Pages.HasPopupOpen)
                continue;
            var page = World.Scenes.FindAll<NewItemCollected>().Find(static popup => popup.uiPage.isPageEnabled)!;
            RunSteps(30);
            AssertShowsOpenChest(page.boxModel);
            if (skipped < 2)
                AssertFirstTapShowsItem(page, isLate: skipped == 0);
            Press(page.skipButton.Get<Button>()!);
            RunUntil(() => CollectView.unitResultsView.resultsPage.isPageEnabled);
            RunSteps(200);
            Assert.False(Pages.HasPopupOpen);
            skipped++;
        }
        Assert.NotEqual(0, skipped);
    }

    void AssertQuitQuestion(string key)
    {
        var question = World.Scenes.Find<QuitGamePopup>(withInactive: true)!;
        question.thisPopup.DoPageOpen();
        Assert.Equal(StringTables.Get(TextTables.Auction, key), question.warningText.Content);
        question.ClosePopup();
    }

    [Fact]
    public void Skipping_a_rivals_item_also_skips_the_other_items_of_the_unit()
    {
        StartInCity();
        neverSkipsAnimations = true;
        GiveMoneyAndEnergy();
        EnterAuction("coast_7");
        PlayUntil(static () => Pages.GetCurrentPopup() == AuctionPageNames.NewItem, static _ => false);
        RunSteps(40);
        Press(World.Scenes.FindAll<NewItemCollected>().Find(static page => page.uiPage.isPageEnabled)!.skipButton.Get<Button>()!);
        RunSteps(4);
        Assert.True(CollectView.controller.skipCollect);
    }

    /// <summary>Taps while an item rises from its box, or just after that animation has ended. The first tap must show the item's card.</summary>
    void AssertFirstTapShowsItem(NewItemCollected page, bool isLate)
    {
        var (middle, steps) = (new Vector3(World.Ui.ScreenSizeInPixels / 2, 0), 0);
        // taps through the items that aren't in a box, because they come first
        RunUntil(() =>
        {
            if (!page.boxRenderTexture.IsActiveSelf && ++steps % 12 == 0)
                World.Tap(middle);
            return page.boxRenderTexture.IsActiveSelf;
        });
        RunSteps(100);
        if (isLate)
            RunUntil(() => !page.boxRenderTexture.IsActiveSelf);
        var item = page.uiItemCard.runtimeItemData;
        World.Tap(middle);
        RunSteps(12);
        Assert.Equal((AuctionPageNames.NewItem, item, true), (Pages.GetCurrentPopup(), page.uiItemCard.runtimeItemData, page.itemInfoTransition.hasEntered));
    }

    /// <summary>Checks that the picture shows an open chest completely. A chest's lid opens wider than the flaps of other boxes.</summary>
    static void AssertShowsOpenChest(Ui3DModelView picture)
    {
        var view = picture.ModelView;
        view.ModelName = "box_collection";
        var lid = view.FindPart("lid")!;
        lid.LocalEulerAngles = new(-105, 0, 0);
        var (turn, tilt) = ModelPictureRenderer.GetBestViewDegrees(view.Model);
        var frame = ModelPictureRenderer.CreateViewOfMesh(view.Model.GetMesh(view.ModelStateName), turn, tilt, margin: picture.Margin);
        Assert.All(view.Model.GetPartMesh(view.Model.FindPartIndex("lid"), view.ModelStateName).Vertices, vertex =>
            Assert.InRange(Vector3.Dot(Vector3.Transform(vertex.Position, lid.LocalToWorld) - frame.Position, frame.Up), -frame.Height / 2, frame.Height / 2));
    }

    [Fact]
    public void Skipping_before_the_item_presentation_shows_only_the_unit_result()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        // puts an item of a collection into the unit that doesn't lie in a box
        Auction.forcedItems = [new() { itemConfigId = "felt_slippers", price = 40 }];
        EnterAuction();
        AssertQuitQuestion("quit_auction");
        BuyUnitAndCollectAll();
        AssertQuitQuestion("quit_with_finds");
        RunUntil(static () => Auction.GetCurrentUnit().GetItemViews()
            .TrueForAll(static view => view.IsBoxWithItem || view.box is not null || !view.Object.IsActiveSelf));
        Press(CollectView.skipButton);
        RunUntil(() => CollectView.unitResultsView.resultsPage.isPageEnabled);
        RunSteps(200);
        Assert.False(Pages.HasPopupOpen);
    }

    [Fact]
    public void Collect_all_counts_car_parts_that_are_already_being_collected_only_once()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        Auction.forcedItems = [.. Enumerable.Range(0, 5).Select(static _ => new RuntimeItemData { itemConfigId = "car_wheel", price = 40 })];
        EnterAuction();
        PlayUntil(() => CollectView?.controller.isBulkCollecting == true, static _ => true);
        RunUntil(() => CollectView.collectAllButton.button is { IsInteractableInHierarchy: true, CanBeTapped: true });
        var parts = Auction.GetCurrentUnit().GetItemViews().FindAll(static view => view.itemData!.itemConfigId == "car_wheel");
        Send(new OnAuctionItemClicked(parts.Find(static view => view.stackedItems.Count == 0)!));
        RunUntil(() => parts.Count(static view => view.startedCollecting) == 2);
        Press(CollectView.collectAllButton);
        PlayUntil(() => CollectView.unitResultsView.resultsPage.isPageEnabled, static _ => false);
        Assert.Equal(Auction.GetCurrentUnit().GetOwnedValue(), CollectView.resultsGroup.currentValue);
    }

    [Fact]
    public void Collect_all_while_a_box_opens_shows_items_before_the_unit_result()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        Auction.forcedItems = [.. Enumerable.Range(0, 3)
            .Select(static index => new RuntimeItemData { itemConfigId = "felt_slippers", price = 40, isPackedInBox = index == 0 })];
        DataContainers.Get<SettingsBidderBotScriptable>().Data.powerUps.kick.chanceToUse = 0;
        EnterAuction();
        PlayUntil(() => CollectView?.controller.isBulkCollecting == true, static _ => true);
        RunUntil(() => CollectView.collectAllButton.button is { IsInteractableInHierarchy: true, CanBeTapped: true });
        var views = Auction.GetCurrentUnit().GetItemViews();
        var all = new Vector3(CollectView.collectAllButton.Rect.WorldBounds.Centre, 0);
        Send(new OnItemCollectAttempt(views.Find(static view => view is { box: null, itemData.itemConfigId: "felt_slippers" })!, true));
        RunUntil(static () => Pages.GetCurrentPopup() == AuctionPageNames.NewItem);
        RunSteps(40);
        // taps the button that collects everything twice; the second tap must only close the card of an item
        World.Tap(all);
        RunSteps(12);
        World.Tap(all);
        RunSteps(60);
        Assert.Equal(("", false), (Pages.GetCurrentPopup(), CollectView.collectingAll));

        Send(new OnItemCollectAttempt(views.Find(static view => view.IsBoxWithItem)!, true));
        World.Tap(all);
        RunSteps(400);
        Assert.True(CollectView.collectingAll);
        World.Tap(all);
        RunSteps(200);
        Assert.Equal((AuctionPageNames.NewItem, false), (Pages.GetCurrentPopup(), CollectView.unitResultsView.resultsPage.isPageEnabled));
    }

    [Fact]
    public void Presentation_of_a_rivals_item_shows_the_rivals_name()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        Auction.forcedItems = [new() { itemConfigId = "felt_slippers", price = 40 }];
        EnterAuction();
        neverSkipsAnimations = true;
        PlayUntil(static () => Pages.GetCurrentPopup() == AuctionPageNames.NewItem, static _ => false);
        var page = World.Scenes.FindAll<NewItemCollected>().Find(static popup => popup.uiPage.isPageEnabled)!;
        Assert.True(page.winnerText.Object.IsActiveInHierarchy);
        Assert.Contains(HelperCore.GetLocalizedCharacterName(Auction.characterData[Auction.GetCurrentUnit().GetBuyer()].characterType).GetText(),
            page.winnerText.Content);
    }
}
