namespace Vantor;

/// <summary>A container for slots whose items belong to the same collection or to the same category. Its colour shows which of the two they share.</summary>
public class ContainerAffinitie : Component
{
    public Graphic image = null!;
    public Colour categoryColor = new(1, 0, 0), collectionColor = new(1, 235 / 255f, 4 / 255f);

    readonly List<SlotDropItem> slotDropItems = [];
    SceneObject? previousParent;

    public AffinitiesType affinitiesType { get; private set; }

    /// <param name="previousParent">The object to which a slot returns when it is removed from this container.</param>
    public void Initialize(SceneObject previousParent, AffinitiesType type)
    {
        this.previousParent = previousParent;
        affinitiesType = type;
        image.Tint = GetAffinitiesColor(type);
    }

    public Colour GetAffinitiesColor(AffinitiesType type) => type switch
    {
        AffinitiesType.Category => categoryColor,
        AffinitiesType.Collection => collectionColor,
        _ => throw new ArgumentException("Affinitie is not valid!", nameof(type)),
    };

    public void AddSlotDropItem(SlotDropItem slot)
    {
        slotDropItems.Add(slot);
        slot.Object.SetParent(Object, keepWorld: false);
    }

    /// <summary>Returns a slot to the object where it was before.</summary>
    public void RemoveSlotDropItem(SlotDropItem slot)
    {
        if (slotDropItems.Remove(slot))
            slot.Object.SetParent(previousParent, keepWorld: false);
    }

    /// <summary>Removes all slots.</summary>
    public void Clear()
    {
        // goes through a copy, because the list changes in the loop
        foreach (var slot in slotDropItems.ToArray())
            RemoveSlotDropItem(slot);
        affinitiesType = AffinitiesType.None;
    }

    public enum AffinitiesType
    {
        None = 0,
        Collection = 1,
        Category = 2,
    }
}
