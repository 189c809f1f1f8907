namespace Vantor.FleaMarket;

partial class FleaMarketBuildingMenu
{
    const float BottomMargin = 24;

    public static FleaMarketBuildingMenu Build(SceneObject canvas, FleaMarketRoom room)
    {
        var root = canvas.AddChild("flea market").FillParent();
        return root.Add<FleaMarketBuildingMenu>(menu =>
        {
            var page = root.AddChild("page").FillParent();
            menu.room = room;
            page.Add<SwipeArea>(area => area.OnMoveByPages = direction => menu.SelectNextStall(direction));

            var lane = page.AddChild("lane").FillParent();
            menu.stallLabels = [.. room.stalls.Select(stall => FleaMarketStallLabel.Build(lane, stall, menu.SetSelectedFleaMarket, menu.OpenUpgradeView))];
            menu.previewTransition = lane.AddFadeTransition();
            menu.previewTransition.SetState(false);

            var draggingLayer = canvas.AddChild("dragged").FillParent();
            var stall = page.AddChild("stall").FillParent();
            menu.inventory = NewInventory.Build(page, draggingLayer, TradeItemListSettings.FleaMarketListSettings,
                new(TextTables.FleaMarket, "nothing_to_trade"), ItemListFactory.DraggableCellWithDetailsTemplate);
            menu.inventory.closeWhenFindSlot = true;
            menu.inventory.invetoryButton!.Object.SetActive(false);
            menu.inventory.uiItemList.FillParent(Theme.SpacingXS);
            ItemToSlotByClick.Build(root, menu.inventory, () => menu.slotView.itemOfferInput.slotDropItem is { IsFree: true } free ? free : null);
            menu.slotView = FleaMarketSlot.Build(stall, page, menu.inventory);
            menu.arrows = [Arrow("left", 0, -1), Arrow("right", 1, 1)];
            menu.slotsTransition = stall.AddFadeTransition();
            menu.slotsTransition.SetState(false);

            menu.AddHeader(page, new(TextTables.Buildings, "fleamarket_building_name"));
            menu.BuildNewOffersTimer(page);
            menu.tryRewardOfferView = TryRewardOfferView.Build(root);
            menu.itemInfoView = ItemFullView.Build(root);
            var shown = page.AddFadeTransition();
            root.Add<RoomPage>(roomPage => roomPage.transitions = [shown]);

            SceneObject Arrow(string icon, float side, int direction)
            {
                var arrow = stall.AddIconButton(ButtonStyle.Navigation, icon, () => menu.SelectNextStall(direction), 56,
                    direction < 0 ? "stall before" : "stall behind");
                return arrow.Object.PinAt(new(side, 0.5f), size: new(56), offset: new(side == 0 ? Theme.SpacingL : -Theme.SpacingL, 160));
            }
        });
    }

    /// <summary>Builds the countdown to the next offers, and the buttons with which the player gets new offers immediately.</summary>
    void BuildNewOffersTimer(SceneObject page)
    {
        var sign = page.AddChild("new people").PinAt(Anchor.TopRight, new(330, 48), new(-Theme.SpacingL, -RoomHeaderFactory.HeaderDistanceFromTop - 6));
        sign.AddBackground(Theme.Pill);
        sign.AddText(new LocalizedText(TextTables.FleaMarket, "new_people"), Theme.TextOnGlass with { FontSize = 16 })
            .PinAt(Anchor.Left, size: new(180, 30), offset: new(Theme.SpacingM, 0));
        timerToRefreshOffers = sign.AddTimer(width: 126, isOnDarkBackground: true);
        timerToRefreshOffers.stopOnDisable = false;
        timerToRefreshOffers.PinAt(Anchor.Right, size: new(126, 34), offset: new(-Theme.SpacingXS, 0));

        var closed = page.AddChild("closed").PinAt(Anchor.Bottom, size: new(560, 130), offset: new(0, BottomMargin));
        var words = closed.AddChild("words").PinAt(Anchor.Top, size: new(560, 50));
        words.AddBackground(Theme.Pill);
        words.AddText(new LocalizedText(TextTables.FleaMarket, "sold_out"), Theme.TextOnGlass).FillParent(Theme.SpacingXS);
        var row = closed.AddRow(spacing: Theme.SpacingM, name: "new offers").PinAt(Anchor.Bottom, size: new(560, Theme.ButtonHeight + 8));
        row.AlignChildren(Anchor.Centre);
        resetOffersButton = row.AddCostButton("", width: 270, name: "new offers");
        adOfferButton = row.AddAdButton("", RESET_OFFERS_AD_LOCATION, 270);
        closedTransition = closed.AddFadeTransition();
        closedTransition.SetState(false);
    }
}
