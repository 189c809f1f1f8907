namespace Vantor;

/// <summary>A popup which tells the player that a building isn't in the game yet.</summary>
public static class ComingSoonPopup
{
    public const string PageName = "IN_COMING_SOON";

    public static UIPage Build(SceneObject layer)
    {
        var popup = layer.AddChild("coming soon").FillParent();
        return popup.AddDialog(new(TextTables.Common, "coming_soon"), BuildContent, width: 460, close: Close).ConvertToPage(PageName);
    }

    static void BuildContent(SceneObject panel)
    {
        panel.AddBuildingPicture(Icons.GetModelPicture("construction_4x4"));
        panel.AddPopupMessage(new LocalizedText(TextTables.Common, "coming_soon_text"));
        panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "generic_ok"), Close).PressOnEnterKey();
    }

    static void Close() => Send(new TriggerClosePopup());
}
