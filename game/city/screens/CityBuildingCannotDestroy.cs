using static Vantor.CityPanels;

namespace Vantor;

/// <summary>Popup that explains that a building can't be removed.</summary>
public class CityBuildingCannotDestroy : Component
{
    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("cannot destroy").Filling();
        var notice = home.Add<CityBuildingCannotDestroy>();
        BuildingEmblem emblem = null!;
        var page = home.Dialog(CityText("stays_title"), panel =>
        {
            emblem = panel.BuildingEmblem();
            panel.Message(CityText("stays_text"));
            panel.ActionButton(Style.Buy, CityText("fine"), notice.Close).OnEnter();
        }, close: notice.Close).Page(CityPages.CannotDestroy);
        page.onEnterPage.Add(() => emblem.Show(Containers.Get<RuntimeCityReferencesScriptable>().Data.SelectedBuilding));
        return page;
    }

    public void Close() => Send(new TriggerClosePopup(closeAllPopups: true));
}
