namespace Vantor.UI;

/// <summary>Popup that tells the player that a visit has failed, because the other player no longer exists or the server can't be reached.</summary>
public static class CityVisitFailedPopup
{
    public const string PageName = "IN_POPUP_TURNED_AROUND";

    public static UIPage Build(SceneObject canvas) =>
        canvas.AddChild("turned around").FillParent().AddDialog(new(TextTables.VisitAndMaintenance, "turned_around_title"), static panel =>
        {
            panel.AddEmblem(Icons.GetModelPicture("bus"), size: 150);
            panel.AddPopupMessage(new LocalizedText(TextTables.VisitAndMaintenance, "turned_around_text"));
            panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "generic_ok"), Close).PressOnEnterKey();
        }, width: 480, close: Close).ConvertToPage(PageName);

    static void Close() => Send(new TriggerClosePopup());
}
