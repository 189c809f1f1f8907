using Vantor.App;

namespace Vantor;

/// <summary>Page routes that show the city and its badges from the nearest and the farthest camera position.</summary>
public sealed class CallWays : IPageWays
{
    public IEnumerable<PageWay> Ways => [new("town from near", static () => Zoom(static range => range.X)), new("town from afar", static () => Zoom(static range => range.Y))];

    static Task Zoom(Func<Vector2, float> choose)
    {
        Send(new TriggerCameraFocusZoom(choose(Containers.Get<SettingsCityBuildingMapScriptable>().Data.cityBaseCameraConfig.minMaxZoom)));
        return Task.CompletedTask;
    }
}
