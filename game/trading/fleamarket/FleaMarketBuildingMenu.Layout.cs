namespace Vantor.FleaMarket;

partial class FleaMarketBuildingMenu
{
    const float Foot = 24;

    public static FleaMarketBuildingMenu Build(SceneObject canvas, LaneRoom room)
    {
        var home = canvas.Child("flea market").Filling();
        return home.Add<FleaMarketBuildingMenu>(menu =>
        {
            var page = home.Child("page").Filling();
            menu.room = room;
            page.Add<SwipeArea>(area => area.Swiped = direction => menu.Walk(direction));

            var lane = page.Child("lane").Filling();
            menu.signs = [.. room.stalls.Select(stall => StallSign.Build(lane, stall, menu.SetSelectedFleaMarket, menu.OpenUpgradeView))];
            menu.previewShown = lane.Fading();
            menu.previewShown.SetState(false);

            var above = canvas.Child("dragged").Filling();
            var stall = page.Child("stall").Filling();
            menu.inventory = NewInventory.Build(page, above, TradedItems.ForTrade, new(Texts.FleaMarket, "nothing_to_trade"), ItemLists.DetailedCell);
            menu.inventory.closeWhenFindSlot = true;
            menu.inventory.invetoryButton!.Object.SetActive(false);
            menu.inventory.uiItemList.Object.Filling(Theme.Gap);
            ItemToSlotByClick.Build(home, menu.inventory, () => menu.slotView.itemOfferInput.slotDropItem is { IsFree: true } free ? free : null);
            menu.slotView = FleaMarketSlot.Build(stall, page, menu.inventory);
            menu.arrows = [Arrow("left", 0, -1), Arrow("right", 1, 1)];
            menu.slotsShown = stall.Fading();
            menu.slotsShown.SetState(false);

            menu.BuildHead(page, new(Texts.Buildings, "fleamarket_building_name"));
            menu.BuildClock(page);
            menu.tryRewardOfferView = TryRewardOfferView.Build(home);
            menu.itemInfoView = ItemFullView.Build(home);
            var shown = page.Fading();
            home.Add<RoomPage>(one => one.transitions = [shown]);

            SceneObject Arrow(string icon, float side, int direction)
            {
                var arrow = stall.IconButton(Style.See, icon, () => menu.Walk(direction), 56, direction < 0 ? "stall before" : "stall behind");
                return arrow.Object.Pinned(new(side, 0.5f), new(56), new(side == 0 ? Theme.Wide : -Theme.Wide, 160));
            }
        });
    }

    /// <summary>Builds the timer until new offers come, and the buttons that bring them at once.</summary>
    void BuildClock(SceneObject page)
    {
        var sign = page.Child("new people").Pinned(new(1, 1), new(330, 48), new(-Theme.Wide, -RoomHead.Top - 6));
        sign.Painted(Theme.Pill);
        sign.Text(new LocalizedText(Texts.FleaMarket, "new_people"), Theme.OnGlass with { Size = 16 }).Object.Pinned(new(0, 0.5f), new(180, 30), new(Theme.Room, 0));
        timerToRefreshOffers = sign.Timer(126, onGlass: true);
        timerToRefreshOffers.stopOnDisable = false;
        timerToRefreshOffers.Object.Pinned(new(1, 0.5f), new(126, 34), new(-Theme.Gap, 0));

        var closed = page.Child("closed").Pinned(new(0.5f, 0), new(560, 130), new(0, Foot));
        var words = closed.Child("words").Pinned(new(0.5f, 1), new(560, 50));
        words.Painted(Theme.Pill);
        words.Text(new LocalizedText(Texts.FleaMarket, "sold_out"), Theme.OnGlass).Object.Filling(Theme.Gap);
        var row = closed.Row(null, Theme.Room, name: "new offers").Pinned(new(0.5f, 0), new(560, Theme.ButtonHeight + 8));
        (row.Get<RowGroup>()!.Alignment, row.Get<RowGroup>()!.Stretches) = (new(0.5f), false);
        resetOffersButton = row.CostButton("", width: 270, name: "new offers");
        adOfferButton = row.AdButton("", RESET_OFFERS_AD_LOCATION, 270);
        closedShown = closed.Fading();
        closedShown.SetState(false);
    }
}
