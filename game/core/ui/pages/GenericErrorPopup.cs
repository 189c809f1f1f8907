namespace Vantor;

/// <summary>Creates the popup that tells the player that something has failed and can be tried again.</summary>
public static class GenericErrorPopup
{
    public const string PageName = "IN_GENERIC_ERROR";

    public static UIPage Build(SceneObject layer) => layer.Child("generic error").FillParent().Dialog(new(Texts.Base, "generic_error"), static panel =>
    {
        panel.Emblem(Icons.Portrait("character_edgar-thoughtful-lodger"), 150);
        panel.Message(new LocalizedText(Texts.Base, "generic_error_text"));
        panel.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Base, "generic_ok"), Close).PressOnEnter();
    }, width: 460, close: Close).AsPage(PageName);

    static void Close() => Send(new TriggerClosePopup());
}
