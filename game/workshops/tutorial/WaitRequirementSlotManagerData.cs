namespace Vantor.Tutorial.Requirements;

/// <summary>Waits until a workshop has no item in its slots.</summary>
public class WaitRequirementSlotManagerData : WaitRequirementsBase
{
    SlotDataManager? places;

    /// <summary>The container with the record of the workshop.</summary>
    public BaseScriptableObject workshop = DataContainers.Get<RuntimeCollegeScriptable>();

    public override void Initialize(WaitRequirements requirements) => places = FindPlaces();

    SlotDataManager? FindPlaces()
    {
        if (workshop is not IGetReference<SlotDataManager?> holder)
            throw new InvalidOperationException($"{workshop.GetType().Name} has no places");
        holder.GetReference(out var found);
        return found;
    }

    protected override bool CheckRequirementIsComplete() => (places ??= FindPlaces()) is { } known && !known.HasAnyItem();
}
