using static Vantor.Events.TriggerAssemblePartFeedback;

namespace Vantor.Assemble;

/// <summary>The sub-page that analyses a new vehicle frame. It first shows a complete vehicle.
/// Then the parts that the player must still add fall off, and a popup lists them.</summary>
public class AssembleFrameAnalysisMenu : Component
{
    const float ScanSeconds = 1.3f, PartSeconds = 0.08f, PanelWidth = 680, IconSize = 112;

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
            var popupParent = root.AddChild("result").FillParent();
            var title = new LocalizedText(TextTables.VehicleAssembly, "analysis");
            menu.frameAnalysisResultPopup = popupParent.AddDialog(title, menu.BuildResult, PanelWidth, close: menu.CloseAnalysis);
        });
    }

    void BuildResult(SceneObject panel)
    {
        panel.AddRow(row =>
        {
            iconFrame = row.AddEmptyPicture(IconSize);
            row.AddColumn(BuildNameAndCompleteness, Theme.SpacingS).SetSize(grow: 1);
        }, Theme.SpacingM).CentreChildrenVertically();

        panel.AddText(new LocalizedText(TextTables.VehicleAssembly, "still_missing"), Theme.Label with { FontSize = 17 });
        var missingParts = panel.AddRow(spacing: Theme.SpacingS, name: "missing").SetSize(height: AssemblePartCell.CellSize.Y).AlignChildren(Anchor.Centre);
        partsHolder = missingParts.Add<UIListHolderComponent>();

        panel.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.VehicleAssembly, "to_the_parts"), CloseAnalysis).PressOnEnterKey();
    }

    void BuildNameAndCompleteness(SceneObject column)
    {
        txtAssembledItemName = column.AddEmptyText(Theme.Heading);
        sliderState = column.AddRedToGreenProgressBar(height: 26);
        txtStatePercentage = sliderState.Object.AddEmptyText(Theme.Number with { FontSize = 16, Align = TextAlign.Centre });
        txtStatePercentage.FillParent();
    }

    public void FillMenu()
    {
        sliderState.ResetBar();
        StartFrameAnalysisVisualFeedback();
    }

    public void StartFrameAnalysisVisualFeedback() => StartRoutine(AnimateAnalysis());

    /// <summary>Scans the vehicle while all its parts appear on it, lets the missing parts fall off one by one, and shows the result.</summary>
    IEnumerator AnimateAnalysis()
    {
        var vehicle = controller.ShownVehicle!;
        vehicle.Initialize(highlight: null, inspect: ScanFXAnimator.Template, unknown: null);
        vehicle.SetAllPartsEnabled(false);

        // the vehicle comes into the hall behind the gate, which then opens
        while (controller.hallRoom.IsHidingChange)
            yield return null;
        vehicle.GrowAllParts(ScanSeconds - 0.2f);

        // the scan also lasts until the server has put the vehicle frame into the slot
        var earliestEnd = World.Time.ScaledSeconds + ScanSeconds;

        // the glowing frame rises while all parts appear, and comes down while the missing ones fall off
        vehicle.EnableInspectFeedback(2 * ScanSeconds);
        while (World.Time.ScaledSeconds < earliestEnd || !IsFrameInSlot())
            yield return null;
        vehicle.DisableInspectFeedback();

        // the server has chosen which parts the vehicle frame lacks
        foreach (var part in controller.CurrentSlot!.GetNecessaryAmountsAllParts())
            for (var missing = part.missing; missing > 0; missing--)
            {
                // the vehicle throws off a part when it gets this event
                Send(new TriggerAssemblePartFeedback(part.itemConfigId, AssembleFeedbackType.DISMANTLE));
                yield return new WaitSeconds(PartSeconds);
            }

        // shows the result when the last part lies on the floor
        yield return new WaitSeconds(AssembledPartView.FallSeconds);
        ShowFrameAnalysisResult();
    }

    bool IsFrameInSlot() => controller.CurrentSlot?.HasItem() == true;

    /// <summary>Shows how complete the vehicle is, and which parts it lacks.</summary>
    public void ShowFrameAnalysisResult()
    {
        if (controller.CurrentSlot is not { frame: { } frame } slot)
            return;

        iconFrame.Picture = Icons.GetModelPicture(frame.itemConfigId);
        txtAssembledItemName.Content = frame.GetItemName();

        partsHolder.Clear();
        var missingCount = 0;
        var totalCount = 0;
        foreach (var part in slot.parts)
        {
            var partAmount = slot.GetNecessaryPartAmount(part.itemConfigId);
            missingCount += partAmount.missing;
            totalCount += partAmount.total;
            if (partAmount.missing > 0)
                AddMissingPart(part, partAmount.missing);
        }

        // a frame that needs no parts is complete
        var missingFraction = (float)missingCount / Math.Max(1, totalCount);
        var completeness = 1 - missingFraction;
        sliderState.SetTargetFillValue(completeness);
        txtStatePercentage.Content = HelperConvertAndFormat.FormatPercent((int)MathF.Round(completeness * 100));
        frameAnalysisResultPopup.Show();
    }

    /// <summary>Adds a cell with the number of missing parts of one kind. Its colour shows whether the player owns that many.</summary>
    void AddMissingPart(FramePart part, int missingCount)
    {
        var ownedCount = GameData.Inventory.GetAmountItemByItemConfigId(part.itemConfigId);
        var ownsAll = ownedCount >= missingCount;

        var cell = partsHolder.Spawn(AssemblePartCell.CellTemplate);
        cell.SetItem(part.itemConfig!.Data, enableItemCellButton: false);
        cell.FillCount($"×{missingCount}");
        cell.ShowNote(TextFormat.FillPlaceholders(StringTables.Get(TextTables.VehicleAssembly, "assemble_in_inventory"), ownedCount));
        cell.SetNotification(enable: false);
        cell.SetIsComplete(ownsAll);
    }

    public void CloseAnalysis()
    {
        frameAnalysisResultPopup.Hide();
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
