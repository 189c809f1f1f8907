namespace Vantor;

/// <summary>Creates the popup that tells the player that something has failed and can be tried again.</summary>
public static class GenericErrorPopup
{
    public const string PageName = "IN_GENERIC_ERROR";

    public static UIPage Build(SceneObject layer) =>
        layer.AddChild("generic error").FillParent().AddDialog(new(TextTables.Common, "generic_error"), static panel =>
        {
            panel.AddEmblem(Icons.GetPortrait("character_edgar-thoughtful-lodger"), size: 150);
            panel.AddPopupMessage(new LocalizedText(TextTables.Common, "generic_error_text"));
            panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "generic_ok"), Close).PressOnEnterKey();
        }, width: 460, close: Close).ConvertToPage(PageName);

    static void Close() => Send(new TriggerClosePopup());
}
