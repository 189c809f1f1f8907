namespace Vantor.UI;

/// <summary>Tells that nothing more fits into the inventory.</summary>
public static class InventoryIsFull
{
    public const string PageName = "IN_INVENTORY_IS_FULL";

    public static void Open() => Send(new TriggerOpenPopup(PageName));

    public static UIPage Build(SceneObject canvas) => canvas.Child("inventory_full").Filling().Dialog(new(Texts.Base, "inventory_full_title"), static panel =>
    {
        panel.Emblem(Icons.Portrait("deposit"), 150, 0.96f);
        panel.Message(new LocalizedText(Texts.Base, "inventory_full_text"));
        panel.ActionButton(Style.Buy, new LocalizedText(Texts.Base, "generic_ok"), Close).OnEnter();
    }, close: Close).Page(PageName);

    static void Close() => Send(new TriggerClosePopup());
}
