namespace Vantor.UI;

/// <summary>Shows an item as a model that can be seen from all sides.</summary>
public class Item3DUI : Element3DUIBase
{
    /// <summary>Ends with none when there is no such model, or another one was asked for meanwhile.</summary>
    public async Task<ItemView?> LoadItem3D(string addressableID)
    {
        if (!World.Assets.Exists(addressableID))
            ItemModels.Register(World.Assets);
        if (await Load3DObject(addressableID) is not { } item)
            return null;
        // it begins as in its picture, and turns from there
        (targetCamera.Turn, targetCamera.Tilt) = Portrait.FindView(targetCamera.View.Model);
        return item.Get<ItemView>();
    }
}
