namespace Vantor;

/// <summary>Registers the views of single items as pages, so that developers can open them directly.</summary>
public sealed class ItemViewTestScenesFeature : IFeature
{
    public void AddTo(World world)
    {
        world.Scenes.Register("item", static _ => ShowPreview(OpenDetails).Forget());
        world.Scenes.Register("reveal", static _ => ShowPreview(OpenReveal).Forget());
    }

    static void OpenDetails(SceneObject layer, RuntimeItemData item)
    {
        var catalogEntry = new CatalogSaveData { itemConfigId = item.itemConfigId, numLore = 1 };
        ItemFullView.Build(layer).FillView(item, catalogSaveData: catalogEntry);
    }

    static void OpenReveal(SceneObject layer, RuntimeItemData item)
    {
        var view = ItemRevealView.Build(layer);
        view.Fill(item, callbackAnimation: null);
        view.Open();
    }

    /// <summary>Opens a view with an example item, one frame after the scene has been created.</summary>
    static async Task ShowPreview(Action<SceneObject, RuntimeItemData> openView)
    {
        var layer = Canvas.Create("item").Object;
        layer.AddChild("ground").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.CurtainTeal);

        var item = GameData.Items.CreateRuntimeItemById("tin_robot");
        item.acquisitionDate = new DateTime(2026, 5, 17);
        item.price = item.Definition.price;
        item.appraisalStatus = AppraisalStatus.AUTHENTIC;

        await Wait.NextFrame();
        openView(layer, item);
    }
}
