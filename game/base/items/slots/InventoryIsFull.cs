namespace Vantor.UI;

/// <summary>Tells that nothing more fits into the inventory.</summary>
public static class InventoryIsFull
{
    public const string PageName = "IN_INVENTORY_IS_FULL";

    public static void Open() => Send(new TriggerOpenPopup(PageName));

    /// <param name="toStorage">Leads to where room can be made.</param>
    /// <param name="canLeave">Whether the player stands where such a way begins.</param>
    public static UIPage Build(SceneObject canvas, Action? toStorage = null, Func<bool>? canLeave = null)
    {
        Text message = null!;
        ButtonUI leave = null!;
        var page = canvas.Child("inventory_full").Filling().Dialog(new(Texts.Base, "inventory_full_title"), panel =>
        {
            panel.Emblem(Icons.Portrait("deposit"), 150);
            message = panel.Message(new LocalizedText(Texts.Base, "inventory_full_text"));
            panel.Row(row =>
            {
                row.ActionButton(Style.Quiet, new LocalizedText(Texts.Base, "generic_ok"), Close);
                leave = row.ActionButton(Style.Buy, new LocalizedText(Texts.Base, "to_storage"), () =>
                {
                    // also the window in which something was to be taken
                    Send(new TriggerClosePopup(closeAllPopups: true));
                    toStorage?.Invoke();
                }, name: "to storage").OnEnter();
            }).Get<RowGroup>()!.Spreads = true;
        }, close: Close).Page(PageName);
        // beside the truck nobody can sell anything first
        page.onEnterPage.Add(() =>
        {
            message.Localized(new(Texts.Base, Containers.Get<RuntimePagesScriptable>().Data.currentPage == AuctionPages.Haul ? "inventory_full_haul" : "inventory_full_text"));
            leave.Object.SetActive(canLeave?.Invoke() == true);
        });
        return page;
    }

    static void Close() => Send(new TriggerClosePopup());
}
