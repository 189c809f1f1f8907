using static Vantor.UI.UILoadingScreen;

namespace Vantor.UI;

/// <summary>
/// The menu in which the player chooses the statue for a statue square. A tapped statue appears on the square, and stays there if the player may use it.
/// </summary>
public class SelectStatueMenu : Component
{
    public const string ADVISE_NEW_STATUE_ITEM_KEY = "advise_new_statue_item";

    /// <summary>The texts with the net worth that each statue level earns.</summary>
    public Text[] amountNwPerLevel = [];
    public Text timeCollectNw = null!;
    public SquareStatueScrollView scrollView = null!;

    List<SquareStatueCell> cells = [];
    SquareStatueBuildingView? selectedBuilding;
    SquareStatueCell? previewStatueCell;
    readonly SingleTaskRunner applyRunner = new();

    /// <summary>The id of the statue that the statue square shows now; null for none.</summary>
    public string? previewStatueId { get; private set; }

    static SettingsSquareStatueData StatueSettings => GameData.Get<SettingsSquareStatueScriptable>().Data;

    string SquareId => selectedBuilding.NullIfDestroyed()?.GetPlayerBuildingId() ?? "";

    string? AppliedStatueId => GameData.PlayerCity.GetSquareStatueBuildingByPlacementId(SquareId)?.statueConfigId is { Length: > 0 } id ? id : null;

    public bool IsApplied(string? statueId) => AppliedStatueId == statueId;

    public bool IsInUseElsewhere(string statueId) => GameData.PlayerCity.CheckAppliedInAnotherSquare(statueId, SquareId);

    static bool IsCompleted(string statueId) => GameData.Collections.CollectionIsCompleted(statueId);

    // a change of language creates the page anew without closing this menu
    protected override void OnCreated() => StringTables.TextsChanged += Close;

    protected override void OnDestroyed() => StringTables.TextsChanged -= Close;

    public void Initialize()
    {
        selectedBuilding = GameData.City.SelectedBuilding as SquareStatueBuildingView;
        for (var level = 0; level < amountNwPerLevel.Length; level++)
            amountNwPerLevel[level].Content = $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.NET_WORTH)}{StatueSettings.GetNWPerLevel((StatuesLevel)level)}";
        timeCollectNw.Content = DecorationTexts.FormatDuration(StatueSettings.timeToGenerateMins);
        UndoLastPreviewIfNotUnlocked();
        UpdateCells();
        previewStatueId = AppliedStatueId;
        previewStatueCell = cells.Find(cell => cell.statueId == previewStatueId);
    }

    /// <summary>Fills the list of statues. Those that can be placed on this statue square come first.</summary>
    void UpdateCells()
    {
        var statues = GameData.Get<DatabaseStatueBuildingsScriptable>().GetSquareStatues();
        List<SquareStatueItemData> items = [new() { selectStatueMenu = this }];
        items.AddRange(statues.OrderBy(statue => IsCompleted(statue.Data.id) && !IsInUseElsewhere(statue.Data.id) ? 0 : 1)
            .Select(statue => new SquareStatueItemData { selectStatueMenu = this, squareStatueSaveData = statue }));
        scrollView.UpdateData(items);
        cells = scrollView.GetCellViews();
        if (HelperCore.CheckTutorial(TutorialStageType.SquareStatue) && cells.Count > 1)
            Send(new TriggerTargetReferencesTutorial(cells[1].Object, TutorialStageType.SquareStatue, "StatueCellButton"));
    }

    /// <summary>Removes a statue that was only previewed. Called when the menu closes.</summary>
    public void Close() => UndoLastPreviewIfNotUnlocked();

    void UndoLastPreviewIfNotUnlocked()
    {
        if (selectedBuilding.NullIfDestroyed() is null || previewStatueCell.NullIfDestroyed() is not { } previewCell
            || previewStatueId is { } id && IsCompleted(id) && !IsInUseElsewhere(id) || previewStatueId == AppliedStatueId)
            return;

        previewCell.SetPreviewing(false);
        ShowStatueOnSquare(AppliedStatueId);
        previewStatueId = null;
        previewStatueCell = null;
    }

    public void PreviewStatue(string? statueId)
    {
        // does nothing if the statue is already shown, if the last choice is still being sent to the server, or if the square no longer exists
        if (statueId == previewStatueId || applyRunner.IsBusy || selectedBuilding.NullIfDestroyed() is null)
            return;

        previewStatueId = statueId;
        cells = scrollView.GetCellViews();
        foreach (var cell in cells)
        {
            cell.SetPreviewing(cell.statueId == statueId);
            if (cell.statueId == statueId)
                previewStatueCell = cell;
        }

        ShowStatueOnSquare(statueId);
        ApplyStatue().Forget();
    }

    void ShowStatueOnSquare(string? statueId)
    {
        HelperCore.StartLoading(LoadingScreenType.MINIMAL);
        selectedBuilding!.EditSquareStatue(statueId, static _ => HelperCore.FinishLoading(LoadingScreenType.MINIMAL));
    }

    bool CheckCanApply(string? statueId) => (statueId is null || IsCompleted(statueId) && !IsInUseElsewhere(statueId)) && statueId != AppliedStatueId;

    Task ApplyStatue() => applyRunner.RunUnlessBusy(async () =>
    {
        var square = selectedBuilding!;
        var statueId = previewStatueId;
        var hadStatue = AppliedStatueId is not null;
        if (!CheckCanApply(statueId))
            return;

        try
        {
            if (statueId is null)
            {
                if (await GameData.PlayerCity.RequestPosRemoveSquareStatueBuilding(SquareId) is { isSuccess: true, Result.statueSquareBuilding: { } emptied }
                    && !square.IsDestroyed)
                    square.SetResponseRemoveBuilding(emptied);
            }
            else if (await GameData.PlayerCity.RequestPosAddSquareStatueBuilding(statueId, SquareId)
                is { isSuccess: true, Result: { statueSquareBuilding: { } record } answer } && !square.IsDestroyed)
                square.SetResponseAddBuilding(record, answer.statueSquareData, hadStatue);
        }
        finally
        {
            if (World.IsRunning && !square.IsDestroyed && AppliedStatueId != statueId)
                ShowStoredStatue();
        }

        cells.ForEach(static cell => cell.FillView(fillIcon: false));
    });

    /// <summary>Shows the statue that the server has stored for this statue square.</summary>
    void ShowStoredStatue()
    {
        previewStatueCell.NullIfDestroyed()?.SetPreviewing(false);
        (previewStatueId, previewStatueCell) = (AppliedStatueId, cells.Find(cell => cell.statueId == AppliedStatueId));
        previewStatueCell?.SetPreviewing(true);
        ShowStatueOnSquare(AppliedStatueId);
    }
}
