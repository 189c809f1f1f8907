namespace Vantor.Tutorial.Requirements;

/// <summary>A workshop has nothing to do.</summary>
public class WaitRequirementSlotManagerData : WaitRequirementsBase
{
    SlotDataManager? places;

    /// <summary>The container of a workshop that has places.</summary>
    public BaseScriptableObject workshop = Containers.Get<RuntimeCollegeScriptable>();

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
