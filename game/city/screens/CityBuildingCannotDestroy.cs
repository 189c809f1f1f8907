using static Vantor.CityPanelFactory;

namespace Vantor;

/// <summary>Popup that explains that a building can't be removed.</summary>
public class CityBuildingCannotDestroy : Component
{
    BuildingIconView buildingIcon = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("cannot destroy").FillParent();
        var notice = root.Add<CityBuildingCannotDestroy>();
        var page = root.AddDialog(GetCityText("stays_title"), notice.BuildContent, close: notice.Close).ConvertToPage(CityPages.CannotDestroyPopup);
        page.onEnterPage.Add(() => notice.buildingIcon.ShowIcon(GameData.City.SelectedBuilding));
        return page;
    }

    void BuildContent(SceneObject panel)
    {
        buildingIcon = panel.AddBuildingIcon();
        panel.AddPopupMessage(GetCityText("stays_text"));
        panel.AddActionButton(ButtonStyle.Primary, GetCityText("fine"), Close).PressOnEnterKey();
    }

    public void Close() => Send(new TriggerClosePopup(closeAllPopups: true));
}
