namespace Vantor;

/// <summary>The popup that says that the storage for materials is full.</summary>
public static class MaterialStorageFullPopup
{
    public const string PageName = "IN_MATERIAL_INVENTORY_IS_FULL";

    public static UIPage Build(SceneObject canvas) =>
        canvas.Child("materials_full").FillParent().Dialog(new(Texts.Dismantle, "materials_full_title"), static panel =>
        {
            panel.Emblem(Icons.Get("brick"));
            panel.Message(new LocalizedText(Texts.Dismantle, "materials_full_text"));
            panel.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Base, "generic_ok"), Close).PressOnEnter();
        }, close: Close).AsPage(PageName);

    static void Close() => Send(new TriggerClosePopup());
}
