using System.Numerics;
using Engine;
using Vantor.Events;
using Vantor.RuntimeData;

namespace Vantor;

/// <summary>How the city's camera goes to things.</summary>
public static class CityCamera
{
    /// <summary>So near the camera comes when something is built, repaired or bought.</summary>
    public const float CloseZoom = 46;

    // of the way to the camera: lifts a thing above the panels at the foot of the screen
    const float Lift = 0.2f;

    /// <summary>Glides to a thing so that a panel at the foot of the screen leaves it in view.</summary>
    public static TriggerCameraFocusPosition FocusOn(SceneObject thing, Action? arrived = null)
    {
        var direction = thing.World.Cameras.View.Direction;
        var back = Vector2.Normalize(new Vector2(direction.X, direction.Z)) * -Lift * Containers.Get<RuntimeCameraStateScriptable>().Data.GetCurrentZoom();
        return new TriggerCameraFocusPosition(thing, arrived, back);
    }
}
