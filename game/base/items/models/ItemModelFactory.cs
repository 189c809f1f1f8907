namespace Vantor;

/// <summary>Creates the 3D models of all kinds of items. The id of each kind is also the name of its model.</summary>
public static class ItemModelFactory
{
    const string TopSpace = "TopSpace";

    public static void RegisterItemModels(Assets assets)
    {
        foreach (var item in GameData.Items.items)
            if (item.Data.id is var id && ModelLibrary.Shared.ContainsModel(id) && !assets.Exists(id))
                assets.RegisterTemplate(id, parent => BuildItemModel(parent, id, static item => item.Add<ItemView>()));
    }

    /// <summary>Creates a model that can be tapped. If the model has a flat top, also marks the area there on which other items can be placed.</summary>
    public static SceneObject BuildItemModel(SceneObject? parent, string modelName, Action<SceneObject>? addComponents = null)
    {
        var item = new SceneObject(modelName, parent) { Layer = (int)LayerType.ITEM };
        var view = item.Add<ModelView>(view => view.ModelName = modelName);
        addComponents?.Invoke(item);
        item.Add<BoxCollider>().FitToModels();
        if (view.Model.FindPoint(TopSpace) is { } top && Matrix4x4.Decompose(top.ToPart, out var size, out _, out var place))
        {
            var surface = new SceneObject(TopSpace, item) { LocalPosition = place };
            surface.Add<BoxCollider>(box =>
            {
                box.Size = size with { Y = 0 };
                box.Enabled = false;
            });
        }

        return item;
    }

    /// <summary>
    /// Returns the length in metres of an item's longest side while the item lies in a storage unit. Small items are enlarged there, so that they are easy to
    /// tap.
    /// </summary>
    public static float GetStoredItemLengthInMetres(int itemSize) => 0.36f + 0.145f * itemSize;

    /// <summary>Scales a model so that its longest side has this length, and turns it by a random angle. Large items are turned less.</summary>
    public static void ScaleAndRandomlyTurnItem(SceneObject item, float lengthInMetres)
    {
        var sides = item.Get<ModelView>()!.Model.Bounds.Size;
        item.LocalScale = new(lengthInMetres / MathF.Max(sides.X, MathF.Max(sides.Y, sides.Z)));
        item.LocalEulerAngles = new(0, (item.World.Random.NextSingle() * 70 - 35) / MathF.Max(1, lengthInMetres * lengthInMetres), 0);
    }

    /// <summary>Returns the local position at which the item's lowest point touches a surface of this height.</summary>
    public static Vector3 GetPositionOnSurface(SceneObject item, float surfaceHeight) =>
        new(0, surfaceHeight - item.Get<ModelView>()!.Model.Bounds.Min.Y * item.LocalScale.Y, 0);
}
