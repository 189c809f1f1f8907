using static Vantor.CityPanels;

namespace Vantor;

/// <summary>Popup that asks the player to confirm that a building is moved into the storage.</summary>
public class CityBuildingArchiveWarning : Component
{
    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("archive warning").FillParent();
        var warning = root.Add<CityBuildingArchiveWarning>();
        return root.Dialog(CityText("archive_title"), panel =>
        {
            panel.Emblem(Icons.Portrait("cardboard_box"), 130);
            panel.Message(CityText("archive_text"));
            panel.Row(row =>
            {
                row.ActionButton(ButtonStyle.Secondary, CityText("keep"), warning.Close);
                row.ActionButton(ButtonStyle.Go, CityText("archive_yes"), warning.DoArchiveBuilding).PressOnEnter(isDecision: true);
            });
        }, close: warning.Close).AsPage(CityPages.ArchiveWarning);
    }

    public void DoArchiveBuilding()
    {
        Send(new TriggerArchiveDecorationBuilding());
        Close();
    }

    public void Close() => Send(new TriggerClosePopup(closeAllPopups: true));
}
