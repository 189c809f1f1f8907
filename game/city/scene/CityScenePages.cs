namespace Vantor;

/// <summary>Loads the pages and popups of the city.</summary>
public sealed class CityScenePages : ScenePages
{
    readonly Listeners listeners = new();

    protected override void OnCreated()
    {
        sceneName = GameSceneNames.City;
        listeners.Add<OnPageFailed>(ReturnToCity);
        base.OnCreated();
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        base.OnDestroyed();
    }

    /// <summary>Returns the camera to the city if a page fails to open, because the page may already have moved the camera.</summary>
    static void ReturnToCity(OnPageFailed failed)
    {
        HelperCity.ReturnCameraToCity();
        if (failed.hasNoPreviousPage)
            HelperCity.GoToCityPage();
    }
}
