namespace Vantor;

/// <summary>A popup which tells the player that a building isn't in the game yet.</summary>
public static class ComingSoonPopup
{
    public const string PageName = "IN_COMING_SOON";

    public static UIPage Build(SceneObject layer) => layer.Child("coming soon").FillParent().Dialog(new(Texts.Base, "coming_soon"), static panel =>
    {
        panel.BuildingPicture(Icons.Portrait("construction_4x4"));
        panel.Message(new LocalizedText(Texts.Base, "coming_soon_text"));
        panel.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Base, "generic_ok"), Close).PressOnEnter();
    }, width: 460, close: Close).AsPage(PageName);

    static void Close() => Send(new TriggerClosePopup());
}
