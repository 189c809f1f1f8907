namespace Vantor;

/// <summary>The models of all kinds of items, by the kind's id.</summary>
public static class ItemModels
{
    const string TopSpace = "TopSpace";

    public static void Register(Assets assets)
    {
        foreach (var item in Containers.Get<DatabaseItemsScriptable>().items)
            if (item.Data.id is var id && ModelLibrary.Content.Exists(id) && !assets.Exists(id))
                assets.RegisterTemplate(id, parent => Build(parent, id, static item => item.Add<ItemView>()));
    }

    /// <summary>A model that can be touched, with the flat top on which others may lie.</summary>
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

    /// <summary>Metres that the largest side of an item takes in a storage unit: small things are larger than life, so that a finger meets them.</summary>
    public static float GetSizeInSpace(int size) => 0.36f + 0.145f * size;

    /// <summary>Gives a model its size among others, and turns it a little as if somebody had put it down; what is large stands straighter.</summary>
    public static void PutDown(SceneObject item, float metres)
    {
        var sides = item.Get<ModelView>()!.Model.Bounds.Size;
        item.LocalScale = new(metres / MathF.Max(sides.X, MathF.Max(sides.Y, sides.Z)));
        item.LocalAngles = new(0, (item.World.Random.NextSingle() * 70 - 35) / MathF.Max(1, metres * metres), 0);
    }

    /// <summary>Where an item touches what is so high. Some models begin over their own ground, as a chandelier does, or below it.</summary>
    public static Vector3 GetPlaceOn(SceneObject item, float height) => new(0, height - item.Get<ModelView>()!.Model.Bounds.Min.Y * item.LocalScale.Y, 0);
}
