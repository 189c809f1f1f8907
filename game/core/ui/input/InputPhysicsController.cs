namespace Vantor;

/// <summary>Finds the 3D object under a tap, and calls its <see cref="ITap"/> components.</summary>
public class InputPhysicsController : Component
{
    public AddressableScriptableReference<RuntimeInputStateScriptable> runtimeInputScriptable = new();

    /// <summary>One bit for each <see cref="LayerType"/> that can be tapped.</summary>
    public int layerMask;

    readonly Listeners listeners = new();

    protected override void OnEnabled() => listeners.Add<OnTap>(OnInputTapScreen);

    protected override void OnDisabled() => listeners.RemoveAll();

    /// <summary>Passes a tap on to the 3D object that was hit. Taps on the interface are ignored.</summary>
    public void OnInputTapScreen(OnTap e)
    {
        if (runtimeInputScriptable.Value.Data.lockInputs || e.isPointerOverUIObject)
            return;

        var tappedObject = HelperRaycast.GetObjectMouseWorldHit(World.Cameras, layerMask);
        if (tappedObject is null)
            return;

        // this needs a copy of the list, because a component may add or remove others when it is tapped
        foreach (var component in tappedObject.Components.OfType<ITap>().ToArray())
            component.OnTap(e.touchData);
    }
}
