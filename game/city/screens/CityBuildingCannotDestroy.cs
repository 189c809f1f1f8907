using static Vantor.CityPanels;

namespace Vantor;

/// <summary>Tells that a building belongs to the town for good.</summary>
public class CityBuildingCannotDestroy : Component
{
    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("cannot destroy").Filling();
        var notice = home.Add<CityBuildingCannotDestroy>();
        return home.Dialog(CityText("stays_title"), panel =>
        {
            panel.Emblem(Icons.Get("building"));
            panel.Message(CityText("stays_text"));
            panel.ActionButton(Style.See, CityText("fine"), notice.Close).OnEnter();
        }, close: notice.Close).Page(CityPages.CannotDestroy);
    }

    public void Close() => Send(new TriggerClosePopup(closeAllPopups: true));
}
