namespace Vantor;

/// <summary>Creates the 3D models of all kinds of items. The id of each kind is also the name of its model.</summary>
public static class ItemModelFactory
{
    internal const string TopSpace = "TopSpace";

    /// <summary>Registers the models of all kinds of items as assets. The address of each is the id of the kind.</summary>
    public static void RegisterItemModels(Assets assets)
    {
        foreach (var item in GameData.Items.items)
        {
            var id = item.Data.id;
            if (ModelLibrary.Shared.ContainsModel(id) && !assets.Exists(id))
                assets.RegisterTemplate(id, parent => BuildItemModel(parent, id, static model => model.Add<ItemView>()));
        }
    }

    /// <summary>Creates a model that can be tapped. If the model has a flat top, also marks the area there on which other items can be placed.</summary>
    /// <param name="addComponents">Adds components to the new object, before its size is measured.</param>
    public static SceneObject BuildItemModel(SceneObject? parent, string modelName, Action<SceneObject>? addComponents = null)
    {
        var item = new SceneObject(modelName, parent) { Layer = (int)LayerType.ITEM };
        var view = item.Add<ModelView>(view => view.ModelName = modelName);
        addComponents?.Invoke(item);
        item.Add<BoxCollider>().FitToModels();

        if (view.Model.FindPoint(TopSpace) is { } top)
            AddTopSurface(item, placement: top.ToPart);
        return item;
    }

    /// <summary>Adds the area on which other items can be placed.</summary>
    /// <param name="placement">The area's position and size in the item.</param>
    static void AddTopSurface(SceneObject item, Matrix4x4 placement)
    {
        if (!Matrix4x4.Decompose(placement, out var size, out _, out var position))
            return;

        var surface = new SceneObject(TopSpace, item) { LocalPosition = position };

        // this collider only stores the size of the area. It is disabled, so that the player can't tap it
        surface.Add<BoxCollider>(box =>
        {
            box.Size = size with { Y = 0 };
            box.Enabled = false;
        });
    }

    /// <summary>
    /// Returns the length in metres of an item's longest side while the item lies in a storage unit. Small items are enlarged there, so that they are easy to
    /// tap.
    /// </summary>
    public static float GetStoredItemLengthInMetres(int itemSize) => 0.36f + 0.145f * itemSize;

    /// <summary>Scales a model so that its longest side has this length, and turns it by a random angle. Large items are turned less.</summary>
    public static void ScaleAndRandomlyTurnItem(SceneObject item, float lengthInMetres)
    {
        item.LocalScale = new(lengthInMetres / item.Get<ModelView>()!.Model.Bounds.LongestSide);

        // up to 35 degrees to the left or right
        var degrees = item.World.Random.NextSingle() * 70 - 35;

        // items that are longer than a metre are turned less
        var reduction = MathF.Max(1, lengthInMetres * lengthInMetres);
        item.LocalEulerAngles = new(0, degrees / reduction, 0);
    }

    /// <summary>Returns the local position at which the item's lowest point touches a surface of this height.</summary>
    public static Vector3 GetPositionOnSurface(SceneObject item, float surfaceHeight)
    {
        var lowestPoint = item.Get<ModelView>()!.Model.Bounds.Min.Y * item.LocalScale.Y;
        return new(0, surfaceHeight - lowestPoint, 0);
    }
}
