using static Vantor.Events.TriggerAssemblePartFeedback;

namespace Vantor.Assemble;

/// <summary>The sub-page that analyses a new vehicle frame. It first shows a complete vehicle.
/// Then the parts that the player must still add fall off, and a popup lists them.</summary>
public class AssembleFrameAnalysisMenu : Component
{
    const float ScanSeconds = 4, PartSeconds = 0.2f, PanelWidth = 680, IconSize = 112;

    public AssembleBuildingMenu controller = null!;
    public BaseTransition frameAnalysisResultPopup = null!;
    public Image iconFrame = null!;
    public Text txtAssembledItemName = null!, txtStatePercentage = null!;
    public FillBarColor sliderState = null!;
    public UIListHolderComponent partsHolder = null!;

    readonly Listeners listeners = new();

    public static AssembleFrameAnalysisMenu Build(SceneObject parent, AssembleBuildingMenu controller)
    {
        var root = parent.AddChild("analysis").FillParent();
        return root.Add<AssembleFrameAnalysisMenu>(menu =>
        {
            menu.controller = controller;
            menu.frameAnalysisResultPopup = root.AddChild("result").FillParent().AddDialog(new(TextTables.VehicleAssembly, "analysis"), panel =>
            {
                panel.AddRow(row =>
                {
                    menu.iconFrame = row.AddEmptyPicture(IconSize);
                    row.AddColumn(column =>
                    {
                        menu.txtAssembledItemName = column.AddEmptyText(Theme.Heading);
                        menu.sliderState = column.AddRedToGreenProgressBar(height: 26);
                        menu.txtStatePercentage = menu.sliderState.Object.AddEmptyText(Theme.Number with { FontSize = 16, Align = TextAlign.Centre });
                        menu.txtStatePercentage.FillParent();
                    }, Theme.SpacingS).SetSize(grow: 1);
                }, Theme.SpacingM).CentreChildrenVertically();
                panel.AddText(new LocalizedText(TextTables.VehicleAssembly, "still_missing"), Theme.Label with { FontSize = 17 });
                var cells = panel.AddRow(spacing: Theme.SpacingS, name: "missing").SetSize(height: AssemblePartCell.CellSize.Y).AlignChildren(Anchor.Centre);
                menu.partsHolder = cells.Add<UIListHolderComponent>();
                panel.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.VehicleAssembly, "to_the_parts"), menu.CloseAnalysis).PressOnEnterKey();
            }, PanelWidth, menu.CloseAnalysis);
        });
    }

    public void FillMenu() => StartFrameAnalysisVisualFeedback();

    public void StartFrameAnalysisVisualFeedback() => StartRoutine(AnimateAnalysis());

    IEnumerator AnimateAnalysis()
    {
        var vehicle = controller.spawnedFrame!;
        vehicle.Initialize(null, ScanFXAnimator.Template, null);
        yield return null;
        var endTime = World.Time.ScaledSeconds + ScanSeconds;
        vehicle.EnableInspectFeedback(ScanSeconds);
        while (controller.CurrentSlot?.HasItem() != true || World.Time.ScaledSeconds < endTime)
            yield return null;
        vehicle.DisableInspectFeedback();
        foreach (var part in controller.CurrentSlot.GetNecessaryAmountsAllParts())
            for (var missing = part.missing; missing > 0; missing--)
            {
                Send(new TriggerAssemblePartFeedback(part.itemConfigId, AssembleFeedbackType.DISMANTLE));
                yield return new WaitSeconds(PartSeconds);
            }

        yield return new WaitSeconds(PartSeconds + 0.4f);
        ShowFrameAnalysisResult();
    }

    public void ShowFrameAnalysisResult()
    {
        if (controller.CurrentSlot is not { frame: { } frame } slot)
            return;

        iconFrame.Picture = Icons.GetPortrait(frame.itemConfigId);
        txtAssembledItemName.Content = frame.GetItemName();
        partsHolder.Clear();
        var missing = 0;
        var total = 0;
        foreach (var part in slot.parts)
        {
            var partAmount = slot.GetNecessaryPartAmount(part.itemConfigId);
            missing = missing + partAmount.missing;
            total = total + partAmount.total;
            if (partAmount.missing <= 0)
                continue;
            var owned = AssembleBuildingMenu.RuntimePlayerInventory.GetAmountItemByItemConfigId(part.itemConfigId);
            var cell = partsHolder.Spawn(AssemblePartCell.CellTemplate);
            cell.SetItem(part.itemConfig!.Data, enableItemCellButton: false);
            cell.FillCount($"×{partAmount.missing}");
            cell.ShowNote(TextFormat.FillPlaceholders(StringTables.Get(TextTables.VehicleAssembly, "assemble_in_inventory"), owned));
            cell.SetNotification(false);

            // shows how many parts of this kind the vehicle lacks, in another colour if the player owns that many
            cell.ChangeColor(owned >= partAmount.missing);
            cell.ShowAsComplete(owned >= partAmount.missing);
        }

        var completeness = 1 - (float)missing / Math.Max(1, total);
        sliderState.SetTargetFillValue(completeness);
        txtStatePercentage.Content = HelperConvertAndFormat.FormatPercent((int)MathF.Round(completeness * 100));
        frameAnalysisResultPopup.DoTween(true);
    }

    public void CloseAnalysis()
    {
        frameAnalysisResultPopup.DoTween(false);
        controller.GoToFrameAssemble();
        controller.managerController.ShowIconFirstTime();
    }

    protected override void OnEnabled() => listeners.Add<OnPlayerDataChanged>(_ =>
    {
        // the player can open the store over the result, and get parts from a mystery box there
        if (frameAnalysisResultPopup.hasEntered)
            ShowFrameAnalysisResult();
    });

    protected override void OnDisabled()
    {
        listeners.RemoveAll();
        frameAnalysisResultPopup.SetState(false);
    }
}
