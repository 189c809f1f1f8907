namespace Vantor.UI;

/// <summary>A carousel of objects that are loaded by address.</summary>
public abstract class ObjectsScrollAdressablesBase<TContext> : ObjectsScroll<string, AddressableObjectScrollCellBase<TContext>, TContext> where TContext : class;

/// <summary>Shows the object of one address.</summary>
public class AddressableObjectScrollCellBase<TContext> : ObjectScrollCell<string, AddressableObjectScrollCellBase<TContext>, TContext> where TContext : class
{
    /// <summary>Takes the loaded object.</summary>
    public SceneObject parent = null!;

    public AddressableInstanceAsset? addressableReferenceAsset;
    public SceneObject? instanceGameObject;

    /// <summary>The object comes when it is loaded; nobody waits for it.</summary>
    public override Task FillCell(string item)
    {
        ReleaseAsset();
        addressableReferenceAsset = new AddressableInstanceAsset(item, parent);
        Load(addressableReferenceAsset).Forget();
        return Task.CompletedTask;
    }

    async Task Load(AddressableInstanceAsset asset)
    {
        if (await asset.Load() is not { } instance)
            return;
        instance.LocalPosition = Vector3.Zero;
        instanceGameObject = instance;
    }

    public void ReleaseAsset()
    {
        addressableReferenceAsset?.Release();
        (addressableReferenceAsset, instanceGameObject) = (null, null);
    }

    protected override void OnDestroyed() => ReleaseAsset();
}
