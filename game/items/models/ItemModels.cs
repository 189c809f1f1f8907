namespace Vantor;

/// <summary>The models of all kinds of items, by the kind's id.</summary>
public static class ItemModels
{
    public static void Register(Assets assets)
    {
        foreach (var item in Containers.Get<DatabaseItemsScriptable>().items)
            if (item.Data.id is var id && ModelLibrary.Content.Exists(id) && !assets.Exists(id))
                assets.RegisterTemplate(id, parent => Build(parent, id));
    }

    static SceneObject Build(SceneObject? parent, string id)
    {
        var item = new SceneObject(id, parent) { Layer = (int)LayerType.ITEM };
        item.Add<ModelView>(view => view.ModelName = id);
        item.Add<ItemView>();
        return item;
    }
}
