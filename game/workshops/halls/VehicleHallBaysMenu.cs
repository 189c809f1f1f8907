using static Vantor.RuntimeData.AssembleSlot;

namespace Vantor.Assemble;

/// <summary>The base of the sub-pages that show all bays of a hall. Each bay has a sign with the state of its vehicle.</summary>
public abstract class VehicleHallBaysMenu : Component
{
    const float BayWidth = 214, BayHeight = 300, SignHeight = 64, SignOffset = -66;

    /// <summary>How much larger the signs are at most on an upright screen, so that those of two bays fit side by side.</summary>
    const float MaxSignScale = 2;

    /// <summary>The size of the invisible area in front of a bay that takes the player's taps.</summary>
    protected static readonly Vector2 tapAreaSize = new(BayWidth, 170);

    /// <summary>The offset of the tap area from the centre of the floor on which a vehicle can stand.</summary>
    protected static readonly Vector2 tapAreaOffset = new(0, 40);

    public AssembleBuildingMenu controller = null!;
    public RoomSlotRow baySlotRow = null!;

    /// <summary>Fades the signs in when the camera has reached the bays.</summary>
    CanvasGroup signs = null!;

    protected void BuildRow(AssembleBuildingMenu controller)
    {
        this.controller = controller;
        var bays = controller.hallRoom.bays;

        // FillMenu sets the real distance between the bays
        baySlotRow = RoomSlotRow.Build(Object, bays.Object, bays.bayCamera, metresBetweenSlots: 1, slotMetresAboveAnchor: 0);
        baySlotRow.Object.Add<RoomSizedLayer>(static layer => layer.maxScale = MaxSignScale);
        signs = baySlotRow.Object.Add<CanvasGroup>();
    }

    /// <summary>Builds all bays again, with their signs and controls.</summary>
    public virtual void FillMenu()
    {
        var slots = controller.RuntimeAssembleData.slots!;
        var isCameraAtBays = controller.hallRoom.bays is { AreShown: true, IsShowingWork: false };
        controller.hallRoom.bays.ShowBays(slots);
        if (!isCameraAtBays)
            FadeSignsIn();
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

    void FadeSignsIn()
    {
        const float secondsUntilCameraArrives = 0.75f, fadeSeconds = 0.25f;
        World.Tweens.Kill(signs);
        signs.Alpha = 0;
        signs.TweenAlpha(1, fadeSeconds, delay: secondsUntilCameraArrives);
    }

    /// <summary>Adds the controls of one bay, the place in the hall where the vehicle of one slot stands.</summary>
    /// <param name="index">The position of the slot in the list of slots, starting at 0. It isn't the same as slotNumber.</param>
    protected abstract void AddBayControls(SceneObject parent, AssembleSlot slot, int index);

    /// <summary>Adds a sign with the number of the slot, and with the state of its vehicle or the remaining time.</summary>
    void AddSign(SceneObject parent, AssembleSlot slot)
    {
        var sign = parent.AddChild("sign").PinAt(Anchor.Centre, size: new(BayWidth - Theme.SpacingM, SignHeight), offset: new(0, SignOffset));
        sign.AddBackground(Theme.Tooltip);

        var title = TextFormat.FillPlaceholders(StringTables.Get(TextTables.VehicleAssembly, "place"), slot.slotNumber);
        var titleText = sign.AddText(title, Theme.TextOnGlass with { FontSize = 15 });
        titleText.PinAt(Anchor.Top, size: new(BayWidth - Theme.SpacingXL, 22), offset: new(0, -6));

        var status = AssembleBuildingMenu.GetStatus(slot);
        if (status == AssembleStatus.ASSEMBLING)
            AddTimer(sign, slot);
        else
            AddStatusText(sign, status);
    }

    void AddTimer(SceneObject sign, AssembleSlot slot)
    {
        var timer = sign.AddTimer(width: 150, isOnDarkBackground: true, hasRing: true);
        timer.PinAt(Anchor.Bottom, size: new(150, 34), offset: new(0, 4));

        // builds the bays again when the vehicle is finished
        var totalTime = GameData.AssemblySettings.GetAssemblyTime(slot, controller.managerController.CurrentDiscount);
        timer.SetTimer(slot.assembleEndTime, callback: FillMenu, totalTime);
    }

    static void AddStatusText(SceneObject sign, AssembleStatus status)
    {
        var text = new LocalizedText(TextTables.VehicleAssembly, $"place_{status}".ToLowerInvariant());
        var colour = status == AssembleStatus.WAITING_TO_REVEAL ? Theme.GoldLight : Colour.White;
        sign.AddText(text, Theme.TextOnGlass with { Colour = colour })
            .PinAt(Anchor.Bottom, size: new(BayWidth - Theme.SpacingXL, 30), offset: new(0, 6));
    }
}
