namespace Vantor;

/// <summary>Creates the popup that tells the player that something has failed and can be tried again.</summary>
public static class GenericErrorPopup
{
    public const string PageName = "IN_GENERIC_ERROR";

    public static UIPage Build(SceneObject layer)
    {
        var root = layer.AddChild("generic error").FillParent();
        var title = new LocalizedText(TextTables.Common, "generic_error");
        return root.AddDialog(title, BuildContent, width: 460, close: Close).ConvertToPage(PageName);
    }

    static void BuildContent(SceneObject panel)
    {
        panel.AddEmblem(Icons.GetModelPicture("character_edgar-thoughtful-lodger"), size: 150);
        panel.AddPopupMessage(new LocalizedText(TextTables.Common, "generic_error_text"));
        panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "generic_ok"), Close).PressOnEnterKey();
    }

    static void Close() => Send(new TriggerClosePopup());
}
