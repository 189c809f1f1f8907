namespace Vantor.UI;

partial class CatalogCellView
{
    public static CatalogCellView Build(SceneObject grid)
    {
        var root = grid.Child("find");
        var content = root.Child("content").FillParent();
        var card = content.ItemCard();
        card.Object.FillParent();
        var gleam = content.Child("gleam").FillParent(-3);
        gleam.Add<TextureLayer>();
        gleam.AddBackground(Theme.SelectionFrame with { Radius = 18, Border = 4 });
        gleam.Add<AutoScale>(static breath =>
        {
            breath.frequency = 5;
            breath.minMaxScale = new(0.98f, 1.01f);
        });
        return root.Add<CatalogCellView>(cell =>
        {
            cell.content = content;
            cell.noticeObj = gleam;
            cell.itemCell = card;
            card.Object.Add<Button>(button => button.Clicked.Add(cell.OnClickButton)).ScaleWhenTouched().AddClickSound();
        });
    }
}
