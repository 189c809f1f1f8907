namespace Vantor;

/// <summary>Registers the views of single items as pages, so that developers can open them directly.</summary>
public sealed class ItemViewTestScenesFeature : IFeature
{
    public void AddTo(World world)
    {
        world.Scenes.Register("item", static _ => ShowPreview(static (layer, item) =>
            ItemFullView.Build(layer).FillView(item, catalogSaveData: new CatalogSaveData { itemConfigId = item.itemConfigId, numLore = 1 })));
        world.Scenes.Register("reveal", static _ => ShowPreview(static (layer, item) =>
        {
            var view = ItemRevealView.Build(layer);
            view.Fill(item, null);
            view.Open();
        }));
    }

    static void ShowPreview(Action<SceneObject, RuntimeItemData> open)
    {
        var layer = Canvas.Create("item").Object;
        layer.AddChild("ground").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.CurtainTeal);
        var item = GameData.Items.CreateRuntimeItemById("tin_robot");
        item.acquisitionDate = new DateTime(2026, 5, 17);
        item.price = item.Definition.price;
        item.appraisalStatus = AppraisalStatus.AUTHENTIC;
        OpenSoon().Forget();

        async Task OpenSoon()
        {
            await Wait.NextFrame();
            open(layer, item);
        }
    }
}
