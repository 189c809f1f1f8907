namespace Vantor;

/// <summary>A find that can be loaded.</summary>
public class HaulTarget : TargetObject
{
    public int cellIndex;

    /// <summary>Once it is on the car, it stays there.</summary>
    public bool cannotBeRemoved;

    HaulView? haulView;

    ItemCell? Cell => haulView.OrNone()?.GetCells() is { Count: > 0 } cells ? cells.ElementAtOrDefault(cellIndex) ?? cells[0] : null;

    public override bool CanGetTarget()
    {
        if (haulView.OrNone() is not { Object.ActiveInHierarchy: true })
            haulView = World.Current.Scenes.Find<HaulView>();
        return Cell is not null;
    }

    public override SceneObject? GetTarget()
    {
        var haul = Containers.Get<RuntimeHaulScriptable>().Data;
        if (cannotBeRemoved && Cell?.runtimeItemData is { } item && haul.CanRemove(item))
            haul.AddItemCannotBeRemoved(item.itemConfigId);
        return Cell?.Object;
    }

    public override void Release() { }
}
