namespace Vantor.UI;

/// <summary>Shows an item as a 3D model that can be turned.</summary>
public class Item3DUI : Element3DUIBase
{
    string shownItemId = "";

    /// <summary>Loads an item's model. Returns null if the model doesn't exist, or if this view was asked for another model in the meantime.</summary>
    public async Task<ItemView?> LoadItem3D(string addressableID)
    {
        // keeps a model that is already shown, because it would turn back to the angle at which it began
        if (spawnedItemModel is { IsDestroyed: false } shownModel && shownItemId == addressableID)
            return shownModel.Get<ItemView>();

        // the first item that is shown as a model makes the models of all items available
        var isRegistered = World.Assets.Exists(addressableID);
        if (!isRegistered)
            ItemModelFactory.RegisterItemModels(World.Assets);

        var item = await Load3DObject(addressableID);
        if (item is null)
            return null;

        shownItemId = addressableID;

        // first show the model from the same side as in the item's picture
        (targetCamera.TurnDegrees, targetCamera.TiltDegrees) = ModelPictureRenderer.GetBestViewDegrees(targetCamera.ModelView.Model);
        return item.Get<ItemView>();
    }
}
