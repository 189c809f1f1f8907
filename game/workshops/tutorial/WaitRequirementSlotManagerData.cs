namespace Vantor.Tutorial.Requirements;

/// <summary>A requirement of a tutorial. It is fulfilled when no slot of the workshop contains an item.</summary>
public class WaitRequirementSlotManagerData : WaitRequirementsBase
{
    SlotDataManager? slots;

    /// <summary>The data of the workshop whose slots must be empty. By default, this workshop is the college.</summary>
    public BaseScriptableObject workshopContainer = GameData.Get<RuntimeCollegeScriptable>();

    public override void Initialize(WaitRequirements requirements) => slots = FindSlots();

    SlotDataManager? FindSlots()
    {
        if (workshopContainer is not IGetReference<SlotDataManager?> container)
            throw new InvalidOperationException($"{workshopContainer.GetType().Name} has no places");

        container.GetReference(out var workshopSlots);
        return workshopSlots;
    }

    protected override bool CheckRequirementIsComplete()
    {
        // some workshops have no slots until their data has been loaded
        slots ??= FindSlots();
        return slots?.HasAnyItem() == false;
    }
}
