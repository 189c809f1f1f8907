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

    public void OnInputTapScreen(OnTap e)
    {
        if (runtimeInputScriptable.Value.Data.lockInputs || e.isPointerOverUIObject)
            return;
        if (HelperRaycast.GetObjectMouseWorldHit(World.Cameras, layerMask) is not { } hit)
            return;

        foreach (var component in hit.Components.ToArray())
            (component as ITap)?.OnTap(e.touchData);
    }
}
