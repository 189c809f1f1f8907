namespace Vantor;

/// <summary>Creates the models of all item kinds. The kind's id is the name of the model.</summary>
public static class ItemModelFactory
{
    const string TopSpace = "TopSpace";

    public static void Register(Assets assets)
    {
        foreach (var item in DataContainers.Get<DatabaseItemsScriptable>().items)
            if (item.Data.id is var id && ModelLibrary.Content.Exists(id) && !assets.Exists(id))
                assets.RegisterTemplate(id, parent => Build(parent, id, static item => item.Add<ItemView>()));
    }

    /// <summary>Creates a model that can be tapped, with a flat area on top where other items can be placed.</summary>
    public static SceneObject Build(SceneObject? parent, string model, Action<SceneObject>? complete = null)
    {
        var item = new SceneObject(model, parent) { Layer = (int)LayerType.ITEM };
        var view = item.Add<ModelView>(view => view.ModelName = model);
        complete?.Invoke(item);
        item.Add<BoxCollider>().FitToModels();
        if (view.Model.FindPoint(TopSpace) is { } top && Matrix4x4.Decompose(top.Place, out var size, out _, out var place))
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
    /// Returns the length in metres of an item's longest side in a storage unit. Small items are larger than in reality, so that they can be tapped.
    /// </summary>
    public static float GetLengthInUnit(int size) => 0.36f + 0.145f * size;

    /// <summary>Scales a model so that its longest side has this length, and turns it by a random angle. Large items are turned less.</summary>
    public static void ScaleAndTurn(SceneObject item, float metres)
    {
        var sides = item.Get<ModelView>()!.Model.Bounds.Size;
        item.LocalScale = new(metres / MathF.Max(sides.X, MathF.Max(sides.Y, sides.Z)));
        item.LocalAngles = new(0, (item.World.Random.NextSingle() * 70 - 35) / MathF.Max(1, metres * metres), 0);
    }

    /// <summary>
    /// Returns the position at which an item stands on a surface of this height. Some models don't start at height 0, for example chandeliers.
    /// </summary>
    public static Vector3 GetPositionOnSurface(SceneObject item, float height) =>
        new(0, height - item.Get<ModelView>()!.Model.Bounds.Min.Y * item.LocalScale.Y, 0);
}
