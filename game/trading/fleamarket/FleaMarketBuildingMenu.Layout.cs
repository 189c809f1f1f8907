namespace Vantor.FleaMarket;

partial class FleaMarketBuildingMenu
{
    /// <summary>Builds the page that is shown in front of the flea market's room.</summary>
    public static FleaMarketBuildingMenu Build(SceneObject canvas, FleaMarketRoom room)
    {
        var root = canvas.AddChild("flea market").FillParent();
        return root.Add<FleaMarketBuildingMenu>(menu =>
        {
            menu.room = room;
            var page = root.AddChild("page").FillParent();
            page.Add<SwipeArea>(area => area.OnMoveByPages = menu.SelectNextStall);
            menu.BuildStallLabels(page);

            // an item that the player drags is drawn in front of the whole page
            var draggingLayer = canvas.AddChild("dragged").FillParent();
            menu.BuildStallView(root, page, draggingLayer);

            menu.AddHeader(page, new(TextTables.Buildings, "fleamarket_building_name"));
            menu.BuildNewOffersTimer(page);
            menu.BuildNewOffersButtons(page);
            menu.tryRewardOfferView = TryRewardOfferView.Build(root);
            menu.itemInfoView = ItemFullView.Build(root);

            var pageTransition = page.AddFadeTransition();
            root.Add<RoomPage>(roomPage => roomPage.transitions = [pageTransition]);
        });
    }

    /// <summary>Builds the labels of all stalls, which are shown until the player selects a stall.</summary>
    void BuildStallLabels(SceneObject page)
    {
        var lane = page.AddChild("lane").FillParent();
        lane.Add<TallWindowLayer>();
        stallLabels = Array.ConvertAll(room.stalls, stall => FleaMarketStallLabel.Build(lane, stall, SelectStall, OpenUpgradeView));
        allStallsTransition = lane.AddFadeTransition();

        // the labels appear when the camera has nearly reached the view of all stalls, so that they don't fly through the picture
        lane.Get<CanvasGroupTransition>()!.enterDelay = 0.6f;
    }

    /// <summary>Builds the controls for a single stall: the player's inventory, the offer, and the arrows to the other stalls.</summary>
    void BuildStallView(SceneObject root, SceneObject page, SceneObject draggingLayer)
    {
        var stallView = page.AddChild("stall").FillParent();
        BuildInventory(root, page, draggingLayer);
        slotView = FleaMarketSlot.Build(stallView, page, inventory);
        arrows = [AddArrow(stallView, direction: -1), AddArrow(stallView, direction: 1)];
        singleStallTransition = stallView.AddFadeTransition();

        // otherwise, the controls would cover the way to the stall, especially in a tall window
        stallView.Get<CanvasGroupTransition>()!.enterDelay = FleaMarketCamera.SecondsUntilNearStall;
    }

    /// <summary>Builds the drawer from which the player chooses an item to trade. A tap on the slot for this item opens the drawer.</summary>
    void BuildInventory(SceneObject root, SceneObject page, SceneObject draggingLayer)
    {
        inventory = NewInventory.Build(page, draggingLayer, TradeItemListSettings.FleaMarketListSettings,
            emptyText: new(TextTables.FleaMarket, "nothing_to_trade"), ItemListFactory.DraggableCellWithDetailsTemplate);
        inventory.closeWhenFindSlot = true;

        // the slot opens the drawer, so the drawer needs no button of its own, and its list gets the whole space
        inventory.invetoryButton!.Object.SetActive(false);
        inventory.uiItemList.FillParent(Theme.SpacingXS);

        // a tap on an item in the drawer moves the item into the slot
        var itemToSlot = ItemToSlotByClick.Build(root, inventory, GetFreeItemSlot);

        // the text about the added item appears to the left of the slot, in front of the table, so that it covers neither the item nor people
        itemToSlot.addedMessageHeight = 0.1f;
        itemToSlot.addedMessageOffsetX = -300;
        itemToSlot.addedMessageRise = 40;
    }

    /// <summary>Returns the slot for the item that the player offers, or null if it already contains one.</summary>
    SlotDropItem? GetFreeItemSlot()
    {
        var slot = slotView.itemOfferInput.slotDropItem;
        return slot.IsFree ? slot : null;
    }

    /// <param name="direction">1 for the arrow to the next stall, on the right. -1 for the one to the previous stall, on the left.</param>
    SceneObject AddArrow(SceneObject parent, int direction)
    {
        const float arrowSize = 56, heightAboveMiddle = 136;
        var isNext = direction > 0;
        var icon = isNext ? "right" : "left";
        var name = isNext ? "next stall" : "previous stall";
        var arrow = parent.AddIconButton(ButtonStyle.Navigation, icon, () => SelectNextStall(direction), size: arrowSize, name: name);

        // moves the arrow from the edge of the screen towards the middle: the right arrow to the left, the left one to the right
        var edge = isNext ? Anchor.Right : Anchor.Left;
        var offsetFromEdge = -direction * Theme.SpacingL;
        return arrow.Object.PinAt(edge, size: new(arrowSize), offset: new(offsetFromEdge, heightAboveMiddle));
    }

    /// <summary>Builds the countdown to the next offers.</summary>
    void BuildNewOffersTimer(SceneObject page)
    {
        // the countdown is below the header, because notifications about the player's goals appear beside the header
        const float distanceFromTop = RoomHeaderFactory.HeaderDistanceFromTop + RoomHeaderFactory.HeaderHeight + 2;
        var sign = page.AddChild("new people").PinAt(Anchor.TopRight, size: new(330, 38), offset: new(-Theme.SpacingL, -distanceFromTop));
        sign.AddBackground(Theme.Pill);
        sign.AddText(new LocalizedText(TextTables.FleaMarket, "new_people"), Theme.TextOnGlass with { FontSize = 16 })
            .PinAt(Anchor.Left, size: new(180, 30), offset: new(Theme.SpacingM, 0));

        const float timerWidth = 126;
        timerToRefreshOffers = sign.AddTimer(timerWidth, isOnDarkBackground: true);
        timerToRefreshOffers.PinAt(Anchor.Right, size: new(timerWidth, 30), offset: new(-Theme.SpacingXS, 0));

        // the countdown goes on while the page is hidden
        timerToRefreshOffers.stopOnDisable = false;
    }

    /// <summary>Builds the buttons with which the player gets new offers immediately. They are shown while no seller has an offer left.</summary>
    void BuildNewOffersButtons(SceneObject page)
    {
        // in the sky above the roofs, where the buttons cover neither the stalls nor the sweeper
        const float width = 560, distanceFromTop = RoomHeaderFactory.HeaderDistanceFromTop + RoomHeaderFactory.HeaderHeight + 2;
        var area = page.AddChild("closed").PinAt(Anchor.Top, size: new(width, 130), offset: new(0, -distanceFromTop));

        var message = area.AddChild("words").PinAt(Anchor.Top, size: new(width, 50));
        message.AddBackground(Theme.Pill);
        message.AddText(new LocalizedText(TextTables.FleaMarket, "sold_out"), Theme.TextOnGlass).FillParent(Theme.SpacingXS);

        var row = area.AddRow(spacing: Theme.SpacingM, name: "new offers").PinAt(Anchor.Bottom, size: new(width, Theme.ButtonHeight + 8));
        row.AlignChildren(Anchor.Centre);

        // the texts and the price are set when the market closes
        resetOffersButton = row.AddCostButton("", width: 270, name: "new offers");
        adOfferButton = row.AddAdButton("", RESET_OFFERS_AD_LOCATION, width: 270);
        marketClosedTransition = area.AddFadeTransition();
    }
}
