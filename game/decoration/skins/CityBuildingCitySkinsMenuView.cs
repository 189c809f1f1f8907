namespace Vantor.UI;

/// <summary>The tab of the build menu with skins for the whole city. The camera shows the city from above, with the tapped skin.</summary>
public class CityBuildingCitySkinsMenuView : Component, IBuildMenuPanel
{
    public SkinsMenu skinsMenu = null!;
    public BaseTransition skinMenuTransition = null!;

    Action? onPreviewCallback;

    static CitySkinSystem? citySkinSystem => World.Current.Scenes.Find<CitySkinSystem>();

    public static CityBuildingCitySkinsMenuView Build(SceneObject parent)
    {
        var root = parent.AddChild("city skins").FillParent();
        var skinsMenu = root.Add<SkinsMenu>(menu =>
        {
            menu.howToPlayType = "town";

            // a loading screen covers the city while its skin changes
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
        var isOpen = skinMenuTransition.hasEntered;
        if (isOpen)
            return;

        skinsMenu.OnTabChanged.Add(OnChangeTab);
        skinsMenu.OnClose.Add(Close);
        skinMenuTransition.Show();

        // there is only one city, so its skins need no further information about their place
        skinsMenu.Initialize(SkinType.CITY, checkTutorial: true, extraPlacementInfo: "").Forget();
    }

    void OnChangeTab((SkinType Type, SkinSubType Area) tab) => citySkinSystem?.ShowCityCamera();

    /// <summary>Shows a skin on the whole city.</summary>
    void OnPreview((SkinType Type, SkinSubType Area, string? SkinId) skin) => skinsMenu.ChangeSkin(() =>
    {
        HelperCore.TriggerAudio("town_brush");
        var citySkins = citySkinSystem;
        if (citySkins is not null)
            citySkins.EditSkinCity(skin.SkinId ?? "", skinsMenu.HideLoadingFade);
        else
            skinsMenu.HideLoadingFade();

        onPreviewCallback?.Invoke();
    });

    /// <summary>Ends the choice of skins. The menu disappears as soon as the city shows the applied skin.</summary>
    public void Close()
    {
        var isOpen = skinMenuTransition.hasEntered;
        if (!isOpen)
            return;

        skinsMenu.OnTabChanged.Remove(OnChangeTab);
        skinsMenu.OnClose.Remove(Close);
        skinsMenu.Close();
        HideMenuWhenCityIsVisible().Forget();
    }

    /// <summary>Waits until no loading screen covers the city any more, and then hides the menu.</summary>
    async Task HideMenuWhenCityIsVisible()
    {
        await HelperCore.WaitUntil(() => IsDestroyed || !skinsMenu.IsCityCovered);
        if (!IsDestroyed)
            EndDoingFade();
    }

    /// <summary>Hides the menu, and returns to the city's normal camera.</summary>
    void EndDoingFade()
    {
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
