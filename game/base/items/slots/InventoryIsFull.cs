namespace Vantor.UI;

/// <summary>Tells that nothing more fits into the inventory.</summary>
public static class InventoryIsFull
{
    public const string PageName = "IN_INVENTORY_IS_FULL";

    public static void Open() => Send(new TriggerOpenPopup(PageName));

    public static UIPage Build(SceneObject canvas)
    {
        Text message = null!;
        var page = canvas.Child("inventory_full").Filling().Dialog(new(Texts.Base, "inventory_full_title"), panel =>
        {
            panel.Emblem(Icons.Portrait("deposit"), 150, 0.96f);
            message = panel.Message(new LocalizedText(Texts.Base, "inventory_full_text"));
            panel.ActionButton(Style.Buy, new LocalizedText(Texts.Base, "generic_ok"), Close).OnEnter();
        }, close: Close).Page(PageName);
        // beside the truck nobody can sell anything first
        page.onEnterPage.Add(() => message.Localized(new(Texts.Base, Containers.Get<RuntimePagesScriptable>().Data.currentPage == AuctionPages.Haul ? "inventory_full_haul" : "inventory_full_text")));
        return page;
    }

    static void Close() => Send(new TriggerClosePopup());
}
