using static Vantor.CityPanels;

namespace Vantor;

/// <summary>Tells that a building belongs to the town for good.</summary>
public class CityBuildingCannotDestroy : Component
{
    Image picture = null!;
    AddressableAsset<Picture>? loadedPicture;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("cannot destroy").Filling();
        var notice = home.Add<CityBuildingCannotDestroy>();
        var page = home.Dialog(CityText("stays_title"), panel =>
        {
            notice.picture = panel.BuildingPicture();
            panel.Message(CityText("stays_text"));
            panel.ActionButton(Style.Buy, CityText("fine"), notice.Close).OnEnter();
        }, close: notice.Close).Page(CityPages.CannotDestroy);
        page.onEnterPage.Add(() => notice.ShowBuilding().Forget());
        return page;
    }

    async Task ShowBuilding()
    {
        if (Containers.Get<RuntimeCityReferencesScriptable>().Data.SelectedBuilding?.GetIconAddressableId() is not { } address)
            return;
        var shown = await HelperCity.LoadIcon(address, picture, loadedPicture);
        if (IsDestroyed)
            shown.Dispose();
        else
            loadedPicture = shown;
    }

    protected override void OnDestroyed() => loadedPicture = HelperCity.ReleaseIcon(loadedPicture);

    public void Close() => Send(new TriggerClosePopup(closeAllPopups: true));
}
