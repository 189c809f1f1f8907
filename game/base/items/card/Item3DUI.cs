namespace Vantor.UI;

/// <summary>Shows an item as a 3D model that can be turned.</summary>
public class Item3DUI : Element3DUIBase
{
    string shownItemId = "";

    /// <summary>
    /// Loads and shows an item's model. Returns null if the model doesn't exist, or if this view was asked for another model in the meantime.
    /// </summary>
    public async Task<ItemView?> LoadItem3D(string addressableID)
    {
        // if the view already shows this item, keep the model. A new one would begin to turn from its first angle again
        var shownModel = spawnedItemModel.NullIfDestroyed();
        if (shownModel is not null && shownItemId == addressableID)
            return shownModel.Get<ItemView>();

        // the models of all items are registered together, when the first one is needed
        var isRegistered = World.Assets.Exists(addressableID);
        if (!isRegistered)
            ItemModelFactory.RegisterItemModels(World.Assets);

        var item = await Load3DObject(addressableID);
        if (item is null)
            return null;

        shownItemId = addressableID;

        // the model begins to turn from the side that the item's picture shows
        (targetCamera.TurnDegrees, targetCamera.TiltDegrees) = ModelPictureRenderer.GetBestViewDegrees(targetCamera.ModelView.Model);
        return item.Get<ItemView>();
    }
}
