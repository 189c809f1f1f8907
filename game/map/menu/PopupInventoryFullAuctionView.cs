namespace Vantor;

/// <summary>Popup that warns the player that the storage is almost full before an auction starts.</summary>
public class PopupInventoryFullAuctionView : Component
{
    public ButtonUIBase enterAuctionButton = null!, goToCityButton = null!;
    Text message = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("inventory full").FillParent();
        var view = root.Add<PopupInventoryFullAuctionView>();
        var dialog = root.AddDialog(new(TextTables.Map, "inventory_full_title"), view.BuildMessageAndButtons, close: ClosePopup);
        var page = dialog.ConvertToPage(MapPageNames.InventoryFull);
        page.onEnterPage.Add(view.ShowFreeSlots);
        return page;
    }

    void BuildMessageAndButtons(SceneObject panel)
    {
        panel.AddEmblem(Icons.GetModelPicture("deposit"), size: 150);
        message = panel.AddPopupMessage();
        var buttonRow = panel.AddRow();
        goToCityButton = buttonRow.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Map, "make_room"), GoToStorage);
        enterAuctionButton = buttonRow.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Map, "go_in_anyway"),
            static () => Send(new TriggerStartChosenAuction()));
    }

    void ShowFreeSlots()
    {
        // the storage can contain more items than it has slots
        var freeSlots = Math.Max(0, GameData.Inventory.GetEmptySpaces());
        message.Localize(new(TextTables.Map, "inventory_full_text"), freeSlots);
    }

    /// <summary>
    /// Builds the popup that keeps the player out of auctions with Big 5 items while the storage is full. These items need a place in the storage, because they
    /// can't be sold at the end of the auction.
    /// </summary>
    public static UIPage BuildBig5(SceneObject canvas)
    {
        var root = canvas.AddChild("inventory full for a great find").FillParent();
        var dialog = root.AddDialog(new(TextTables.Map, "inventory_full_title"), BuildContent, close: ClosePopup);
        return dialog.ConvertToPage(MapPageNames.InventoryFullBig5);

        static void BuildContent(SceneObject panel)
        {
            panel.AddEmblem(Icons.GetModelPicture("deposit"), size: 150);
            panel.AddPopupMessage(new LocalizedText(TextTables.Map, "inventory_full_big5_text"));
            panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Map, "make_room"), GoToStorage).PressOnEnterKey();
        }
    }

    /// <summary>Takes the player to the storage. If it isn't repaired yet, only returns to the city.</summary>
    static void GoToStorage()
    {
        if (!HelperCity.IsBuildingAvailable(BuildingType.DEPOSIT))
        {
            Send(new TriggerMapGoToCity());
            return;
        }

        Send(new TriggerClosePopup(closeAllPopups: true));

        // beside the building, the player can open the list of items or enlarge the storage
        HelperCity.GoToBuilding(BuildingType.DEPOSIT);
    }

    static void ClosePopup() => Send(new TriggerClosePopup());
}
