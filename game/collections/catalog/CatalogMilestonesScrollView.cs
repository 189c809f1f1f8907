namespace Vantor.UI;

/// <summary>The milestones of the album in a scrolling row.</summary>
public class CatalogMilestonesScrollView : CustomFancyScrollRect<CatalogMilestoneData, ContextCatalogMilestones>
{
    public float cellSize = 100;
    public PooledTemplate<ReusableCell<CatalogMilestoneData, ContextCatalogMilestones>> cellPrefab = null!;

    protected override PooledTemplate<ReusableCell<CatalogMilestoneData, ContextCatalogMilestones>> CellPrefab => cellPrefab;

    protected override float CellSize => cellSize;

    public ContextCatalogMilestones ContextCatalogMilestones => Context;

    public void UpdateData(CatalogMilestoneData[] milestones) => UpdateContents(milestones);

    public void GoToStart() => Scroller.Position = 0;

    public void DoJumpTo(int itemIndex, float alignment) => JumpTo(itemIndex, alignment);

    public void DoJumpTo(CatalogMilestoneData milestone, float alignment) => JumpTo(milestone.milestoneIndex, alignment);
}
