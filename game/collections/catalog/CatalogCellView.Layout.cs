namespace Vantor.UI;

partial class CatalogCellView
{
    public static CatalogCellView Build(SceneObject parent)
    {
        var root = parent.AddChild("find");
        var content = root.AddChild("content").FillParent();
        var card = content.AddItemCard();
        card.FillParent();
        var highlight = BuildHighlight(content);

        return root.Add<CatalogCellView>(cell =>
        {
            cell.content = content;
            cell.noticeObj = highlight;
            cell.itemCell = card;
            card.Object.Add<Button>(button => button.Clicked.Add(cell.OnClickButton)).ScaleWhenTouched().AddClickSound();
        });
    }

    /// <summary>Builds the pulsing frame around a newly found item.</summary>
    static SceneObject BuildHighlight(SceneObject content)
    {
        var highlight = content.AddChild("gleam").FillParent(-3);
        highlight.Add<CachedUiLayer>();
        highlight.AddBackground(Theme.SelectionFrame with { CornerRadius = 18, BorderWidth = 4 });
        highlight.Add<AutoScale>(static pulse =>
        {
            pulse.frequency = 5;
            pulse.minMaxScale = new(0.98f, 1.01f);
        });
        return highlight;
    }
}
