namespace Vantor;

/// <summary>Popup that warns the player that the storage is almost full before an auction starts.</summary>
public class PopupInventoryFullAuctionView : Component
{
    public ButtonUIBase enterAuctionButton = null!, goToCityButton = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("inventory full").FillParent();
        ButtonUI enter = null!, city = null!;
        Text message = null!;
        var dialog = root.Dialog(new(Texts.Map, "inventory_full_title"), panel =>
        {
            panel.Emblem(Icons.Portrait("deposit"), 150);
            message = panel.Message();
            panel.Row(row =>
            {
                city = row.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Map, "make_room"), static () => Send(new TriggerMapGoToCity()));
                enter = row.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.Map, "go_in_anyway"), static () => Send(new TriggerStartChosenAuction()));
            });
        }, close: Close);
        root.Add<PopupInventoryFullAuctionView>(view =>
        {
            view.enterAuctionButton = enter;
            view.goToCityButton = city;
        });
        var page = dialog.AsPage(MapPages.InventoryFull);
        page.onEnterPage.Add(() => message.Localized(new(Texts.Map, "inventory_full_text"),
            Math.Max(0, DataContainers.Get<RuntimePlayerInventoryScriptable>().Data.GetEmptySpaces())));
        return page;
    }

    /// <summary>
    /// Builds the popup for auctions with Big 5 items. It doesn't let the player continue, because these items need a place in the storage: they can't be sold
    /// at the end of the auction.
    /// </summary>
    public static UIPage BuildBig5(SceneObject canvas) =>
        canvas.Child("inventory full for a great find").FillParent().Dialog(new(Texts.Map, "inventory_full_title"), static panel =>
        {
            panel.Emblem(Icons.Portrait("deposit"), 150);
            panel.Message(new LocalizedText(Texts.Map, "inventory_full_big5_text"));
            panel.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Map, "make_room"), static () => Send(new TriggerMapGoToCity())).PressOnEnter();
        }, close: Close).AsPage(MapPages.InventoryFullBig5);

    static void Close() => Send(new TriggerClosePopup());
}
