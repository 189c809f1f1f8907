using Vantor.App;

namespace Vantor;

/// <summary>The town, and what calls in it, from both ends of the camera's way.</summary>
public sealed class CallWays : IPageWays
{
    public IEnumerable<PageWay> Ways => [new("town from near", static () => Zoom(static range => range.X)), new("town from afar", static () => Zoom(static range => range.Y))];

    static Task Zoom(Func<Vector2, float> choose)
    {
        Send(new TriggerCameraFocusZoom(choose(Containers.Get<SettingsCityBuildingMapScriptable>().Data.cityBaseCameraConfig.minMaxZoom)));
        return Task.CompletedTask;
    }
}
