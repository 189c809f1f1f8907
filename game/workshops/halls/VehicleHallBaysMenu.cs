using static Vantor.RuntimeData.AssembleSlot;

namespace Vantor.Assemble;

/// <summary>The base of the sub-pages that show all bays of a hall. Each bay has a sign with the state of its vehicle.</summary>
public abstract class VehicleHallBaysMenu : Component
{
    const float BayWidth = 214, BayHeight = 300, SignHeight = 64, SignOffset = -66;

    /// <summary>The size of the invisible area in front of a bay that takes the player's taps.</summary>
    protected static readonly Vector2 tapAreaSize = new(BayWidth, 170);

    /// <summary>The offset of the tap area from the centre of the floor on which a vehicle can stand.</summary>
    protected static readonly Vector2 tapAreaOffset = new(0, 40);

    public AssembleBuildingMenu controller = null!;
    public RoomSlotRow baySlotRow = null!;

    protected void BuildRow(AssembleBuildingMenu controller)
    {
        this.controller = controller;
        baySlotRow = RoomSlotRow.Build(Object, controller.hallRoom.bays.Object, controller.hallRoom.bays.bayCamera, 1, slotMetresAboveAnchor: 0);
    }

    public virtual void FillMenu()
    {
        var slots = controller.RuntimeAssembleData.slots!;
        controller.hallRoom.bays.ShowBays(slots);
        baySlotRow.metresBetweenSlots = controller.hallRoom.bays.BaySpacing;
        baySlotRow.RemoveSlots();
        for (var index = 0; index < slots.Count; index++)
        {
            var bay = baySlotRow.SlotsParent.AddChild($"bay {slots[index].slotNumber}");
            bay.Rect!.SizeDelta = new(BayWidth, BayHeight);
            AddBayControls(bay, slots[index], index);
            AddSign(bay, slots[index]);
        }
    }

    /// <summary>Adds the controls of one bay, the place in the hall where the vehicle of one slot stands.</summary>
    /// <param name="index">The position of the slot in the list of slots, starting at 0. It isn't the same as slotNumber.</param>
    protected abstract void AddBayControls(SceneObject parent, AssembleSlot slot, int index);

    void AddSign(SceneObject parent, AssembleSlot slot)
    {
        var status = AssembleBuildingMenu.GetStatus(slot);
        var sign = parent.AddChild("sign").PinAt(Anchor.Centre, size: new(BayWidth - Theme.SpacingM, SignHeight), offset: new(0, SignOffset));
        sign.AddBackground(Theme.Tooltip);
        sign.AddText(TextFormat.FillPlaceholders(StringTables.Get(TextTables.VehicleAssembly, "place"), slot.slotNumber),
            Theme.TextOnGlass with { FontSize = 15 })
            .PinAt(Anchor.Top, size: new(BayWidth - Theme.SpacingXL, 22), offset: new(0, -6));
        if (status == AssembleStatus.ASSEMBLING)
        {
            var timer = sign.AddTimer(width: 150, isOnDarkBackground: true, hasRing: true);
            timer.PinAt(Anchor.Bottom, size: new(150, 34), offset: new(0, 4));
            timer.SetTimer(slot.assembleEndTime, FillMenu,
                AssembleBuildingMenu.AssembleConfigData.GetAssemblyTime(slot, controller.managerController.CurrentDiscount));
        }
        else
            sign.AddText(new LocalizedText(TextTables.VehicleAssembly, $"place_{status}".ToLowerInvariant()),
                Theme.TextOnGlass with { Colour = status == AssembleStatus.WAITING_TO_REVEAL ? Theme.GoldLight : Colour.White })
                .PinAt(Anchor.Bottom, size: new(BayWidth - Theme.SpacingXL, 30), offset: new(0, 6));
    }
}
