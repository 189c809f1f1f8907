namespace Vantor.UI;

/// <summary>The tab of the build menu with skins for the whole city. The camera shows the city from above, with the tapped skin.</summary>
public class CityBuildingCitySkinsMenuView : Component, IBuildMenuPanel
{
    public SkinsMenu skinsMenu = null!;
    public BaseTransition skinMenuTransition = null!;

    Action? onPreviewCallback;

    static CitySkinSystem? CitySkins => World.Current.Scenes.Find<CitySkinSystem>();

    public static CityBuildingCitySkinsMenuView Build(SceneObject parent)
    {
        var root = parent.AddChild("city skins").FillParent();
        var skinsMenu = root.Add<SkinsMenu>(menu =>
        {
            menu.howToPlayType = "town";
            menu.doFade = true;
            menu.BuildRow(root);
        });
        return root.Add<CityBuildingCitySkinsMenuView>(view =>
        {
            view.skinsMenu = skinsMenu;
            view.skinsMenu.OnPreview.Add(view.OnPreview);
            view.skinMenuTransition = root.AddFadeTransition();
        });
    }

    public void PreFill(Action onPreviewCallback) => this.onPreviewCallback = onPreviewCallback;

    /// <summary>Shows the skins for the city, unless the menu is already open.</summary>
    public void Fill()
    {
        if (skinMenuTransition.hasEntered)
            return;

        skinsMenu.OnTabChanged.Add(OnChangeTab);
        skinsMenu.OnClose.Add(Close);
        skinMenuTransition.Show();
        skinsMenu.Initialize(SkinType.CITY, checkTutorial: true, extraPlacementInfo: "").Forget();
    }

    void OnChangeTab((SkinType Type, SkinSubType Area) tab) => CitySkins?.ShowCityCamera();

    /// <summary>Shows a skin on the whole city.</summary>
    void OnPreview((SkinType Type, SkinSubType Area, string? SkinId) skin) => skinsMenu.ShowLoadingFade(() =>
    {
        HelperCore.TriggerAudio("town_brush");
        var citySkins = CitySkins;
        if (citySkins is not null)
            citySkins.EditSkinCity(skin.SkinId ?? "", skinsMenu.HideLoadingFade);
        else
            skinsMenu.HideLoadingFade();

        onPreviewCallback?.Invoke();
    });

    public void Close()
    {
        if (!skinMenuTransition.hasEntered)
            return;

        // removes this method before the call of skinsMenu.Close, which invokes the callbacks in OnClose
        skinsMenu.OnClose.Remove(Close);
        skinsMenu.Close();
        skinsMenu.OnTabChanged.Remove(OnChangeTab);
        EndDoingFade().Forget();
    }

    /// <summary>Waits until no loading screen covers the city any more, then hides the menu and returns to the city's normal camera.</summary>
    async Task EndDoingFade()
    {
        // doingFade is true while the loading screen covers the city
        await HelperCore.WaitUntil(() => IsDestroyed || !skinsMenu.doingFade);
        if (IsDestroyed)
            return;

        skinMenuTransition.Hide();
        HelperCore.ReturnToMainCamera();
    }

    protected override void OnDestroyed()
    {
        // a change of language creates the build menu anew without closing this tab, and the new menu may open with another tab
        if (skinMenuTransition.hasEntered)
            EventManager.InstanceOrNull?.DispatchEvent(new TriggerChangeSecondaryVirtualCamera());
    }

    public void UpdateCells() => skinsMenu.UpdateCells();

    public bool HasNotification() => skinsMenu.IsNotificationActive();

    public int GetAmountNotices() => skinsMenu.GetAmountNotices();
}
