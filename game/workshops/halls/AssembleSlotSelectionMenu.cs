using static Vantor.RuntimeData.AssembleSlot;

namespace Vantor.Assemble;

/// <summary>The gates of a hall with several places. Each tells what stands behind it.</summary>
public class AssembleSlotSelectionMenu : Component
{
    const float Width = 214, Height = 262, PictureSize = 132;

    public AssembleBuildingMenu controller = null!;
    public SceneObject slotsContent = null!;

    public static AssembleSlotSelectionMenu Build(SceneObject page, AssembleBuildingMenu controller)
    {
        var home = page.Child("gates").Filling();
        var row = home.Row(null, Theme.Wide, name: "row").Centred();
        row.Filling();
        row.Get<RowGroup>()!.Alignment = new(0.5f);
        return home.Add<AssembleSlotSelectionMenu>(menu =>
        {
            menu.controller = controller;
            menu.slotsContent = row;
        });
    }

    public void FillMenu()
    {
        foreach (var card in slotsContent.Children.ToArray())
            card.Destroy();
        var slots = controller.RuntimeAssembleData.slots!;
        for (var index = 0; index < slots.Count; index++)
            AddGate(slots[index], index);
    }

    void AddGate(AssembleSlot slot, int index)
    {
        var status = AssembleBuildingMenu.StatusOf(slot);
        var card = slotsContent.PictureButton(new(Width, Height), card =>
        {
            var ground = card.Card(status == AssembleStatus.WAITING_TO_REVEAL ? Theme.Raised : Theme.QuietEdge, new(Width, Height)).Filling();
            ground.Column(column =>
            {
                column.Text(TextFormat.Fill(StringTables.Get(Texts.Assemble, "place"), slot.slotNumber), Theme.Heading with { Align = TextAlign.Centre });
                var picture = column.Child("picture").Sized(height: PictureSize);
                picture.Picture(slot.frame is { } frame ? Icons.Portrait(frame.itemConfigId) : Icons.Get("plus_dark"), slot.frame is null ? 52 : PictureSize).Object.Pinned(new(0.5f), new(slot.frame is null ? 52 : PictureSize));
                if (status == AssembleStatus.ASSEMBLING)
                    column.Timer(160).SetTimer(slot.assembleEndTime, FillMenu, AssembleBuildingMenu.AssembleConfigData.GetWait(slot, controller.managerController.Discount));
                else
                    column.Text(new LocalizedText(Texts.Assemble, $"place_{status}".ToLowerInvariant()), Theme.Label with { Size = 17, Align = TextAlign.Centre });
            }, Theme.Gap, new Edges(Theme.Room)).Filling();
        }, () => controller.SelectSlot(index), $"place {slot.slotNumber}");
        card.Object.Sized(Width, Height);
    }
}
