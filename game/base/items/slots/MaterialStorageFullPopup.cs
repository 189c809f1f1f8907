namespace Vantor;

/// <summary>The popup that says that the storage for materials is full.</summary>
public static class MaterialStorageFullPopup
{
    public const string PageName = "IN_MATERIAL_INVENTORY_IS_FULL";

    public static UIPage Build(SceneObject canvas) =>
        canvas.AddChild("materials_full").FillParent().AddDialog(new(TextTables.Dismantling, "materials_full_title"), static panel =>
        {
            panel.AddEmblem(Icons.Get("brick"));
            panel.AddPopupMessage(new LocalizedText(TextTables.Dismantling, "materials_full_text"));
            panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "generic_ok"), Close).PressOnEnterKey();
        }, close: Close).ConvertToPage(PageName);

    static void Close() => Send(new TriggerClosePopup());
}
