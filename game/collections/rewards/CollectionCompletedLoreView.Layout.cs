namespace Vantor.UI;

partial class CollectionCompletedLoreView
{
    const float Width = 800;

    public static CollectionCompletedLoreView Build(SceneObject layer)
    {
        var root = layer.Child("story of a collection").FillParent();
        return root.Add<CollectionCompletedLoreView>(view =>
        {
            view.groupTransition = (GroupTransition)root.PlainDialog("", view.Fill, Width, view.Close);
            view.collectionName = root.Find("title")!.Get<Text>()!;
        });
    }

    void Fill(SceneObject body)
    {
        Text lore = null!;
        body.Row(row =>
        {
            collectionImage = row.Picture(null, 170);
            lore = row.Text("", Theme.Body with { Size = 22, LineHeight = 1.35f });
            lore.Object.SetSize(grow: 1);
        }, Theme.SpacingL).CentreChildren();
        var finds = body.Row(null, Theme.SpacingS, name: "finds").SetSize(height: ItemCardFactory.CellSize.Y);
        finds.Get<RowLayout>()!.Alignment = new(0.5f);
        finds.Get<RowLayout>()!.StretchesChildren = false;
        var worth = body.ValueBar(Theme.Green, Theme.GreenBelow);
        collectionPanelLoreComponent = body.Add<CollectionPanelLoreComponent>(panel =>
        {
            panel.networthBar = worth;
            panel.collectionLoreText = lore;
            panel.contentItems = finds;
            panel.itemCellPrefab = ItemListFactory.Cell;
        });
    }
}
