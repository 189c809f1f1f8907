using static Vantor.CityPanels;

namespace Vantor;

/// <summary>Popup that explains that a building can't be removed.</summary>
public class CityBuildingCannotDestroy : Component
{
    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("cannot destroy").FillParent();
        var notice = root.Add<CityBuildingCannotDestroy>();
        BuildingIconView emblem = null!;
        var page = root.Dialog(CityText("stays_title"), panel =>
        {
            emblem = panel.BuildingIcon();
            panel.Message(CityText("stays_text"));
            panel.ActionButton(ButtonStyle.Buy, CityText("fine"), notice.Close).PressOnEnter();
        }, close: notice.Close).AsPage(CityPages.CannotDestroy);
        page.onEnterPage.Add(() => emblem.Show(DataContainers.Get<RuntimeCityReferencesScriptable>().Data.SelectedBuilding));
        return page;
    }

    public void Close() => Send(new TriggerClosePopup(closeAllPopups: true));
}
