using static Vantor.CityPanelFactory;

namespace Vantor;

/// <summary>Popup that asks the player to confirm that a building is moved into the storage.</summary>
public class CityBuildingArchiveWarning : Component
{
    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("archive warning").FillParent();
        var warning = root.Add<CityBuildingArchiveWarning>();
        return root.AddDialog(GetCityText("archive_title"), warning.BuildContent, close: warning.Close).ConvertToPage(CityPages.ArchiveWarning);
    }

    void BuildContent(SceneObject panel)
    {
        panel.AddEmblem(Icons.GetModelPicture("cardboard_box"), size: 130);
        panel.AddPopupMessage(GetCityText("archive_text"));
        panel.AddRow(row =>
        {
            row.AddActionButton(ButtonStyle.Secondary, GetCityText("keep"), Close);
            row.AddActionButton(ButtonStyle.Accent, GetCityText("archive_yes"), DoArchiveBuilding).PressOnEnterKey(isIgnoredByTutorialTips: true);
        });
    }

    public void DoArchiveBuilding()
    {
        Send(new TriggerArchiveDecorationBuilding());
        Close();
    }

    public void Close() => Send(new TriggerClosePopup(closeAllPopups: true));
}
