using static Vantor.CityPanelFactory;

namespace Vantor;

/// <summary>Popup that explains that a building can't be removed.</summary>
public class CityBuildingCannotDestroy : Component
{
    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("cannot destroy").FillParent();
        var notice = root.Add<CityBuildingCannotDestroy>();
        BuildingIconView emblem = null!;
        var page = root.AddDialog(GetCityText("stays_title"), panel =>
        {
            emblem = panel.AddBuildingIcon();
            panel.AddPopupMessage(GetCityText("stays_text"));
            panel.AddActionButton(ButtonStyle.Primary, GetCityText("fine"), notice.Close).PressOnEnterKey();
        }, close: notice.Close).ConvertToPage(CityPages.CannotDestroyPopup);
        page.onEnterPage.Add(() => emblem.ShowIcon(GameData.City.SelectedBuilding));
        return page;
    }

    public void Close() => Send(new TriggerClosePopup(closeAllPopups: true));
}
