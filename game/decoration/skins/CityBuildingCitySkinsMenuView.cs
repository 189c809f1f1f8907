namespace Vantor.UI;

/// <summary>The tab of the build menu with the skins of the whole city. The camera shows the city from above, and a tapped skin appears at once.</summary>
public class CityBuildingCitySkinsMenuView : Component, IBuildMenuPanel
{
    public SkinsMenu skinsMenu = null!;
    public BaseTransition skinMenuTransition = null!;

    Action? onPreviewCallback;

    static CitySkinSystem? citySkinSystem => World.Current.Scenes.Find<CitySkinSystem>();

    public static CityBuildingCitySkinsMenuView Build(SceneObject place)
    {
        var home = place.Child("town's looks").FillParent();
        return home.Add<CityBuildingCitySkinsMenuView>(view =>
        {
            view.skinsMenu = home.Add<SkinsMenu>(menu =>
            {
                (menu.howToPlayType, menu.doFade) = ("town", true);
                menu.BuildRow(home);
            });
            view.skinsMenu.OnPreview.Add(view.OnPreview);
            view.skinMenuTransition = home.AddFadeTransition();
        });
    }

    public void PreFill(Action onPreviewCallback) => this.onPreviewCallback = onPreviewCallback;

    public void Fill()
    {
        if (skinMenuTransition.hasEntered)
            return;
        skinsMenu.OnTabChanged.Add(OnChangeTab);
        skinsMenu.OnClose.Add(Close);
        skinMenuTransition.DoTween(true);
        skinsMenu.Initialize(SkinType.CITY, checkTutorial: true, "").Forget();
    }

    void OnChangeTab((SkinType Type, SkinSubType Place) tab) => citySkinSystem?.ShowCityCamera();

    void OnPreview((SkinType Type, SkinSubType Place, string? SkinId) skin) => skinsMenu.ShowLoadingFade(() =>
    {
        HelperCore.TriggerAudio("town_brush");
        if (citySkinSystem is { } town)
            town.EditSkinCity(skin.SkinId ?? "", skinsMenu.HideLoadingFade);
        else
            skinsMenu.HideLoadingFade();
        onPreviewCallback?.Invoke();
    });

    public void Close()
    {
        if (!skinMenuTransition.hasEntered)
            return;
        skinsMenu.OnClose.Remove(Close);
        skinsMenu.Close();
        skinsMenu.OnTabChanged.Remove(OnChangeTab);
        EndDoingFade().Forget();
    }

    /// <summary>Waits until the sheet that hides the change is gone, then moves the camera back.</summary>
    async Task EndDoingFade()
    {
        await HelperCore.WaitUntil(() => IsDestroyed || !skinsMenu.doingFade);
        if (IsDestroyed)
            return;
        skinMenuTransition.DoTween(false);
        Send(new TriggerChangeSecondaryVirtualCamera(null, 0));
    }

    public void UpdateCells() => skinsMenu.UpdateCells();

    public bool HasNotification() => skinsMenu.IsNotificationActive();

    public int GetAmountNotices() => skinsMenu.GetAmountNotices();
}
