namespace Vantor;

/// <summary>Popup that warns the player that the storage is almost full before an auction starts.</summary>
public class PopupInventoryFullAuctionView : Component
{
    public ButtonUIBase enterAuctionButton = null!, goToCityButton = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("inventory full").FillParent();
        ButtonUI enter = null!, city = null!;
        Text message = null!;
        var dialog = root.AddDialog(new(TextTables.Map, "inventory_full_title"), panel =>
        {
            panel.AddEmblem(Icons.GetPortrait("deposit"), size: 150);
            message = panel.AddPopupMessage();
            panel.AddRow(row =>
            {
                city = row.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Map, "make_room"), static () => Send(new TriggerMapGoToCity()));
                enter = row.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Map, "go_in_anyway"),
                    static () => Send(new TriggerStartChosenAuction()));
            });
        }, close: ClosePopup);
        root.Add<PopupInventoryFullAuctionView>(view =>
        {
            view.enterAuctionButton = enter;
            view.goToCityButton = city;
        });
        var page = dialog.ConvertToPage(MapPageNames.InventoryFull);
        page.onEnterPage.Add(() => message.Localize(new(TextTables.Map, "inventory_full_text"),
            Math.Max(0, GameData.Inventory.GetEmptySpaces())));
        return page;
    }

    /// <summary>
    /// Builds the popup that keeps the player out of auctions with Big 5 items while the storage is full. These items need a place in the storage, because they
    /// can't be sold at the end of the auction.
    /// </summary>
    public static UIPage BuildBig5(SceneObject canvas) =>
        canvas.AddChild("inventory full for a great find").FillParent().AddDialog(new(TextTables.Map, "inventory_full_title"), static panel =>
        {
            panel.AddEmblem(Icons.GetPortrait("deposit"), size: 150);
            panel.AddPopupMessage(new LocalizedText(TextTables.Map, "inventory_full_big5_text"));
            panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Map, "make_room"),
                static () => Send(new TriggerMapGoToCity())).PressOnEnterKey();
        }, close: ClosePopup).ConvertToPage(MapPageNames.InventoryFullBig5);

    static void ClosePopup() => Send(new TriggerClosePopup());
}
