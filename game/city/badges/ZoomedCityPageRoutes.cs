using Vantor.App;

namespace Vantor;

/// <summary>Adds names for the command line option --page that show the city from the nearest and from the farthest camera position.</summary>
public sealed class ZoomedCityPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
        [new("town from near", static () => ZoomTo(static range => range.X)), new("town from afar", static () => ZoomTo(static range => range.Y))];

    static Task ZoomTo(Func<Vector2, float> chooseZoom)
    {
        Send(new TriggerCameraFocusZoom(chooseZoom(GameData.Get<SettingsCityBuildingMapScriptable>().Data.cityBaseCameraConfig.minMaxZoom)));
        return Task.CompletedTask;
    }
}
