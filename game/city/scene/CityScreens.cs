namespace Vantor;

/// <summary>The pages and popups that lie over the city.</summary>
public sealed class CityScreens : ScenePages
{
    readonly Listeners listeners = new();

    protected override void OnCreated()
    {
        sceneName = GameScenes.City;
        listeners.Add<OnPageFailed>(LeadHome);
        base.OnCreated();
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        base.OnDestroyed();
    }

    /// <summary>The page may have led the camera away before it failed.</summary>
    static void LeadHome(OnPageFailed failed)
    {
        HelperCity.ReturnCameraToCity();
        if (failed.isLost)
            HelperCity.GoToCityPage();
    }
}
