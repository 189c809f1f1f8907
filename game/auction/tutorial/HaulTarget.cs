namespace Vantor;

/// <summary>A target at which tutorials can point: an item that can be put on the car.</summary>
public class HaulTarget : TargetObject
{
    public int cellIndex;

    /// <summary>True if the player can't take the item off the car again.</summary>
    public bool cannotBeRemoved;

    HaulView? haulView;

    ItemCell? Cell => haulView.NullIfDestroyed()?.GetCells() is { Count: > 0 } cells ? cells.ElementAtOrDefault(cellIndex) ?? cells[0] : null;

    public override bool CanGetTarget()
    {
        if (haulView.NullIfDestroyed() is not { Object.IsActiveInHierarchy: true })
            haulView = World.Current.Scenes.Find<HaulView>();
        return Cell is not null;
    }

    public override SceneObject? GetTarget()
    {
        var haul = GameData.Haul;
        if (cannotBeRemoved && Cell?.runtimeItemData is { } item && haul.CanRemove(item))
            haul.AddItemCannotBeRemoved(item.itemConfigId);
        return Cell?.Object;
    }

    public override void Release() { }
}
