namespace Vantor.FleaMarket;

partial class FleaMarketBuildingMenu
{
    const float Foot = 24;

    public static FleaMarketBuildingMenu Build(SceneObject canvas, FleaMarketRoom room)
    {
        var root = canvas.Child("flea market").FillParent();
        return root.Add<FleaMarketBuildingMenu>(menu =>
        {
            var page = root.Child("page").FillParent();
            menu.room = room;
            page.Add<SwipeArea>(area => area.Swiped = direction => menu.SelectNextStall(direction));

            var lane = page.Child("lane").FillParent();
            menu.signs = [.. room.stalls.Select(stall => StallLabel.Build(lane, stall, menu.SetSelectedFleaMarket, menu.OpenUpgradeView))];
            menu.previewTransition = lane.AddFadeTransition();
            menu.previewTransition.SetState(false);

            var draggingLayer = canvas.Child("dragged").FillParent();
            var stall = page.Child("stall").FillParent();
            menu.inventory = NewInventory.Build(page, draggingLayer, TradeSorterSettings.ForTrade,
                new(Texts.FleaMarket, "nothing_to_trade"), ItemListFactory.DraggableCellWithDetails);
            menu.inventory.closeWhenFindSlot = true;
            menu.inventory.invetoryButton!.Object.SetActive(false);
            menu.inventory.uiItemList.Object.FillParent(Theme.SpacingXS);
            ItemToSlotByClick.Build(root, menu.inventory, () => menu.slotView.itemOfferInput.slotDropItem is { IsFree: true } free ? free : null);
            menu.slotView = FleaMarketSlot.Build(stall, page, menu.inventory);
            menu.arrows = [Arrow("left", 0, -1), Arrow("right", 1, 1)];
            menu.slotsTransition = stall.AddFadeTransition();
            menu.slotsTransition.SetState(false);

            menu.BuildHeader(page, new(Texts.Buildings, "fleamarket_building_name"));
            menu.BuildNewOffersTimer(page);
            menu.tryRewardOfferView = TryRewardOfferView.Build(root);
            menu.itemInfoView = ItemFullView.Build(root);
            var shown = page.AddFadeTransition();
            root.Add<RoomPage>(roomPage => roomPage.transitions = [shown]);

            SceneObject Arrow(string icon, float side, int direction)
            {
                var arrow = stall.IconButton(ButtonStyle.See, icon, () => menu.SelectNextStall(direction), 56, direction < 0 ? "stall before" : "stall behind");
                return arrow.Object.PinAt(new(side, 0.5f), new(56), new(side == 0 ? Theme.SpacingL : -Theme.SpacingL, 160));
            }
        });
    }

    /// <summary>Builds the countdown to the next offers, and the buttons with which the player gets new offers at once.</summary>
    void BuildNewOffersTimer(SceneObject page)
    {
        var sign = page.Child("new people").PinAt(new(1, 1), new(330, 48), new(-Theme.SpacingL, -RoomHeader.Top - 6));
        sign.AddBackground(Theme.Pill);
        sign.Text(new LocalizedText(Texts.FleaMarket, "new_people"), Theme.TextOnGlass with { Size = 16 }).Object
            .PinAt(new(0, 0.5f), new(180, 30), new(Theme.SpacingM, 0));
        timerToRefreshOffers = sign.Timer(126, isOnDarkBackground: true);
        timerToRefreshOffers.stopOnDisable = false;
        timerToRefreshOffers.Object.PinAt(new(1, 0.5f), new(126, 34), new(-Theme.SpacingXS, 0));

        var closed = page.Child("closed").PinAt(new(0.5f, 0), new(560, 130), new(0, Foot));
        var words = closed.Child("words").PinAt(new(0.5f, 1), new(560, 50));
        words.AddBackground(Theme.Pill);
        words.Text(new LocalizedText(Texts.FleaMarket, "sold_out"), Theme.TextOnGlass).Object.FillParent(Theme.SpacingXS);
        var row = closed.Row(null, Theme.SpacingM, name: "new offers").PinAt(new(0.5f, 0), new(560, Theme.ButtonHeight + 8));
        (row.Get<RowLayout>()!.Alignment, row.Get<RowLayout>()!.StretchesChildren) = (new(0.5f), false);
        resetOffersButton = row.CostButton("", width: 270, name: "new offers");
        adOfferButton = row.AdButton("", RESET_OFFERS_AD_LOCATION, 270);
        closedTransition = closed.AddFadeTransition();
        closedTransition.SetState(false);
    }
}
