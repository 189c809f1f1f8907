namespace Vantor;

/// <summary>A target at which tutorials can point: an item that can be put on the car.</summary>
public class HaulTarget : TargetObject
{
    public int cellIndex;

    /// <summary>True if the player can't take the item off the car again.</summary>
    public bool cannotBeRemoved;

    HaulView? haulView;

    /// <summary>The cell with the index of this target. If there are fewer cells, the first one.</summary>
    ItemCell? Cell
    {
        get
        {
            var cells = haulView.NullIfDestroyed()?.GetCells();
            return cells?.ElementAtOrDefault(cellIndex) ?? cells?.FirstOrDefault();
        }
    }

    public override bool CanGetTarget()
    {
        var isViewVisible = haulView.NullIfDestroyed() is { Object.IsActiveInHierarchy: true };
        if (!isViewVisible)
            haulView = World.Current.Scenes.Find<HaulView>();
        return Cell is not null;
    }

    public override SceneObject? GetTarget()
    {
        var cell = Cell;
        var item = cell?.runtimeItemData;
        if (cannotBeRemoved && item is not null && GameData.Haul.CanRemove(item))
            GameData.Haul.AddItemCannotBeRemoved(item.itemConfigId);
        return cell?.Object;
    }

    public override void Release() { }
}
