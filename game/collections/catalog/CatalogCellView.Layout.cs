namespace Vantor.UI;

partial class CatalogCellView
{
    public static CatalogCellView Build(SceneObject parent)
    {
        var root = parent.Child("find");
        var content = root.Child("content").FillParent();
        var card = content.ItemCard();
        card.Object.FillParent();
        var highlight = content.Child("gleam").FillParent(-3);
        highlight.Add<TextureLayer>();
        highlight.AddBackground(Theme.SelectionFrame with { Radius = 18, Border = 4 });
        highlight.Add<AutoScale>(static breath =>
        {
            breath.frequency = 5;
            breath.minMaxScale = new(0.98f, 1.01f);
        });
        return root.Add<CatalogCellView>(cell =>
        {
            cell.content = content;
            cell.noticeObj = highlight;
            cell.itemCell = card;
            card.Object.Add<Button>(button => button.Clicked.Add(cell.OnClickButton)).ScaleWhenTouched().AddClickSound();
        });
    }
}
