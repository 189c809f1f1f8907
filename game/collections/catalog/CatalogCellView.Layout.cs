namespace Vantor.UI;

partial class CatalogCellView
{
    public static CatalogCellView Build(SceneObject parent)
    {
        var root = parent.AddChild("find");
        var content = root.AddChild("content").FillParent();
        var card = content.AddItemCard();
        card.FillParent();
        var highlight = content.AddChild("gleam").FillParent(-3);
        highlight.Add<CachedUiLayer>();
        highlight.AddBackground(Theme.SelectionFrame with { CornerRadius = 18, BorderWidth = 4 });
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
