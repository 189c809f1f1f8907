namespace Vantor.UI;

/// <summary>A carousel of objects that are loaded by their asset addresses.</summary>
public abstract class ObjectsScrollAdressablesBase<TContext> : ObjectsScroll<string, AddressableObjectScrollCellBase<TContext>, TContext>
    where TContext : class;

/// <summary>Shows the object with a given asset address.</summary>
public class AddressableObjectScrollCellBase<TContext> : ObjectScrollCell<string, AddressableObjectScrollCellBase<TContext>, TContext> where TContext : class
{
    /// <summary>Parent for the loaded object.</summary>
    public SceneObject parent = null!;

    public AddressableInstanceAsset? addressableReferenceAsset;
    public SceneObject? instanceGameObject;

    /// <summary>Starts to load the object, and doesn't wait until it appears.</summary>
    public override Task FillCell(string item)
    {
        ReleaseAsset();
        addressableReferenceAsset = new AddressableInstanceAsset(item, parent);
        Load(addressableReferenceAsset).Forget();
        return Task.CompletedTask;
    }

    async Task Load(AddressableInstanceAsset asset)
    {
        var instance = await asset.Load();
        if (instance is null)
            return;

        instance.LocalPosition = Vector3.Zero;
        instanceGameObject = instance;
    }

    public void ReleaseAsset()
    {
        addressableReferenceAsset?.Release();
        addressableReferenceAsset = null;
        instanceGameObject = null;
    }

    protected override void OnDestroyed() => ReleaseAsset();
}
