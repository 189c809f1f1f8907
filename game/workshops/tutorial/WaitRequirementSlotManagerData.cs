namespace Vantor.Tutorial.Requirements;

/// <summary>A requirement of a tutorial. It is fulfilled when no slot of the workshop contains an item.</summary>
public class WaitRequirementSlotManagerData : WaitRequirementsBase
{
    SlotDataManager? places;

    /// <summary>The container with the data of the workshop.</summary>
    public BaseScriptableObject workshop = DataContainers.Get<RuntimeCollegeScriptable>();

    public override void Initialize(WaitRequirements requirements) => places = FindPlaces();

    SlotDataManager? FindPlaces()
    {
        if (workshop is not IGetReference<SlotDataManager?> container)
            throw new InvalidOperationException($"{workshop.GetType().Name} has no places");
        container.GetReference(out var slots);
        return slots;
    }

    protected override bool CheckRequirementIsComplete() => (places ??= FindPlaces()) is { } slots && !slots.HasAnyItem();
}
