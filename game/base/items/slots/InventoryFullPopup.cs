namespace Vantor.UI;

/// <summary>The popup that says that the inventory is full.</summary>
public static class InventoryFullPopup
{
    public const string PageName = "IN_INVENTORY_IS_FULL";

    public static void Open() => Send(new TriggerOpenPopup(PageName));

    /// <summary>Creates the popup, which is hidden at first.</summary>
    /// <param name="openStorage">Opens the storage page, where the player can make room.</param>
    /// <param name="canOpenStorage">Returns whether the storage page can be opened now. If not, its button is hidden.</param>
    public static UIPage Build(SceneObject canvas, Action? openStorage = null, Func<bool>? canOpenStorage = null)
    {
        // AddDialog builds the content immediately, and so sets these variables
        Text message = null!;
        ButtonUI storageButton = null!;
        var popup = canvas.AddChild("inventory_full").FillParent();
        var dialog = popup.AddDialog(
            title: new(TextTables.Common, "inventory_full_title"),
            buildContent: panel => (message, storageButton) = AddContent(panel, openStorage),
            close: Close);

        // the text and the button depend on the page on which the popup opens
        var page = dialog.ConvertToPage(PageName);
        page.onEnterPage.Add(() =>
        {
            message.Localize(new(TextTables.Common, ChooseMessageKey()));
            storageButton.Object.SetActive(canOpenStorage?.Invoke() == true);
        });
        return page;
    }

    static (Text Message, ButtonUI StorageButton) AddContent(SceneObject panel, Action? openStorage)
    {
        panel.AddEmblem(Icons.GetModelPicture("deposit"), size: 150);
        var message = panel.AddPopupMessage(new LocalizedText(TextTables.Common, "inventory_full_text"));

        var buttons = panel.AddRow();
        buttons.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Common, "generic_ok"), Close);
        var storageButton = AddStorageButton(buttons, openStorage);
        buttons.ShareWidthAmongChildren();
        return (message, storageButton);
    }

    static ButtonUI AddStorageButton(SceneObject row, Action? openStorage)
    {
        var button = row.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "to_storage"), () =>
        {
            // also close the popup in which the player wanted to take an item
            Send(new TriggerClosePopup(closeAllPopups: true));
            openStorage?.Invoke();
        }, name: "to storage");
        return button.PressOnEnterKey();
    }

    /// <summary>
    /// Returns the key of the popup's text. The normal text suggests selling items. The player can't do that while choosing what to take home from an auction.
    /// </summary>
    static string ChooseMessageKey()
    {
        var isChoosingWonItems = GameData.Pages.currentPage == AuctionPageNames.Haul;
        return isChoosingWonItems ? "inventory_full_haul" : "inventory_full_text";
    }

    static void Close() => Send(new TriggerClosePopup());
}
