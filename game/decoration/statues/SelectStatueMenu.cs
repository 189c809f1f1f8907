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

    /// <summary>The id of the statue that is selected in the list; null for none.</summary>
    public string? previewStatueId { get; private set; }

    static SettingsSquareStatueData StatueSettings => GameData.Get<SettingsSquareStatueScriptable>().Data;

    string SquareId => selectedBuilding.NullIfDestroyed()?.GetPlayerBuildingId() ?? "";

    /// <summary>The id of the applied statue, which the server has stored for this statue square; null for none.</summary>
    string? AppliedStatueId
    {
        get
        {
            var statueId = GameData.PlayerCity.GetSquareStatueBuildingByPlacementId(SquareId)?.statueConfigId;
            return string.IsNullOrEmpty(statueId) ? null : statueId;
        }
    }

    public bool IsApplied(string? statueId) => AppliedStatueId == statueId;

    public bool IsInUseElsewhere(string statueId) => GameData.PlayerCity.CheckAppliedInAnotherSquare(statueId, SquareId);

    /// <summary>Returns true if the player has earned the statue, and it doesn't stand on another square.</summary>
    bool IsAvailable(string statueId) => GameData.Collections.CollectionIsCompleted(statueId) && !IsInUseElsewhere(statueId);

    // a change of language creates the page anew without closing this menu
    protected override void OnCreated() => StringTables.TextsChanged += Close;

    protected override void OnDestroyed() => StringTables.TextsChanged -= Close;

    /// <summary>Fills the menu for the selected statue square.</summary>
    public void Initialize()
    {
        // the last preview belongs to the square for which the menu was open before
        UndoLastPreviewIfNotUnlocked();

        selectedBuilding = GameData.City.SelectedBuilding as SquareStatueBuildingView;
        ShowIncome();
        UpdateCells();
        SelectAppliedStatue();
    }

    /// <summary>Makes the applied statue the previewed one.</summary>
    void SelectAppliedStatue()
    {
        previewStatueId = AppliedStatueId;
        previewStatueCell = cells.Find(cell => cell.statueId == previewStatueId);
    }

    /// <summary>Shows how much net worth a statue of each level earns, and how long this takes.</summary>
    void ShowIncome()
    {
        var networthIcon = HelperConvertAndFormat.GetTextIcon(EnumIcons.NET_WORTH);
        for (var level = 0; level < amountNwPerLevel.Length; level++)
            amountNwPerLevel[level].Content = $"{networthIcon}{StatueSettings.GetNWPerLevel((StatuesLevel)level)}";
        timeCollectNw.Content = DecorationTexts.FormatDuration(StatueSettings.timeToGenerateMins);
    }

    /// <summary>Fills the list of statues. Those that can be placed on this square come first.</summary>
    void UpdateCells()
    {
        // the first entry has no statue, and removes the one that stands on the square
        List<SquareStatueItemData> items = [new() { selectStatueMenu = this }];
        var statues = GameData.Get<DatabaseStatueBuildingsScriptable>().GetSquareStatues();
        foreach (var statue in statues.OrderByDescending(statue => IsAvailable(statue.Data.id)))
            items.Add(new() { selectStatueMenu = this, squareStatueSaveData = statue });

        scrollView.UpdateData(items);
        cells = scrollView.GetCellViews();
        ShowFirstStatueToTutorial();
    }

    /// <summary>Tells the tutorial about statue squares at which cell it must point.</summary>
    void ShowFirstStatueToTutorial()
    {
        // the cell before it has no statue
        var firstStatueCell = cells.ElementAtOrDefault(1);
        if (HelperCore.CheckTutorial(TutorialStageType.SquareStatue) && firstStatueCell is not null)
            Send(new TriggerTargetReferencesTutorial(firstStatueCell.Object, TutorialStageType.SquareStatue, "StatueCellButton"));
    }

    /// <summary>Removes a statue that was only previewed. Called when the menu closes.</summary>
    public void Close() => UndoLastPreviewIfNotUnlocked();

    /// <summary>Shows the applied statue again if the player can't use the previewed one.</summary>
    void UndoLastPreviewIfNotUnlocked()
    {
        var previewCell = previewStatueCell.NullIfDestroyed();
        if (selectedBuilding.NullIfDestroyed() is null || previewCell is null)
            return;

        var canBeApplied = previewStatueId is not null && IsAvailable(previewStatueId);
        var isApplied = previewStatueId == AppliedStatueId;
        if (canBeApplied || isApplied)
            return;

        previewCell.SetPreviewing(false);
        ShowStatueOnSquare(AppliedStatueId);

        // nothing is selected until the menu opens again and selects the applied statue
        previewStatueId = null;
        previewStatueCell = null;
    }

    /// <summary>Shows a statue on the square. If the player can use it, the server also stores it for the square.</summary>
    /// <param name="statueId">The id of the statue; null to remove the current one.</param>
    public void PreviewStatue(string? statueId)
    {
        var isAlreadyShown = statueId == previewStatueId;
        var isSendingLastChoice = applyRunner.IsBusy;
        if (isAlreadyShown || isSendingLastChoice || selectedBuilding.NullIfDestroyed() is null)
            return;

        previewStatueId = statueId;
        MarkPreviewedCell(statueId);
        ShowStatueOnSquare(statueId);
        if (CheckCanApply(statueId))
            applyRunner.RunUnlessBusy(ApplyStatue).Forget();
    }

    /// <summary>Shows a frame around the cell of the previewed statue, and removes the frame of all others.</summary>
    void MarkPreviewedCell(string? statueId)
    {
        // the cells may show other statues than before, because the player may have scrolled the list
        cells = scrollView.GetCellViews();
        foreach (var cell in cells)
        {
            var isPreviewed = cell.statueId == statueId;
            cell.SetPreviewing(isPreviewed);
            if (isPreviewed)
                previewStatueCell = cell;
        }
    }

    /// <summary>Shows a statue in the city. An invisible loading screen blocks taps until the statue is loaded; the cloth over the square shows that the player
    /// has to wait.</summary>
    void ShowStatueOnSquare(string? statueId)
    {
        HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
        selectedBuilding!.EditSquareStatue(statueId, static _ => HelperCore.FinishLoading(LoadingScreenType.INVISIBLE));
    }

    bool CheckCanApply(string? statueId)
    {
        var isAvailable = statueId is null || IsAvailable(statueId);
        return isAvailable && statueId != AppliedStatueId;
    }

    /// <summary>Asks the server to store the previewed statue for the square.</summary>
    async Task ApplyStatue()
    {
        var square = selectedBuilding!;
        var statueId = previewStatueId;
        try
        {
            if (statueId is null)
                await RemoveStatue(square);
            else
                await PlaceStatue(square, statueId);
        }
        finally
        {
            var canShowStatue = World.IsRunning && !square.IsDestroyed;
            var isRefused = canShowStatue && AppliedStatueId != statueId;
            if (isRefused)
                ShowAppliedStatue();
        }

        cells.ForEach(static cell => cell.FillView(fillIcon: false));
    }

    /// <summary>Asks the server to remove the statue from the square. Changes nothing if the server refuses this.</summary>
    async Task RemoveStatue(SquareStatueBuildingView square)
    {
        var result = await GameData.PlayerCity.RequestPosRemoveSquareStatueBuilding(SquareId);
        if (!result.TryGetResponse(out var response) || response.statueSquareBuilding is null || square.IsDestroyed)
            return;

        square.SetResponseRemoveBuilding(response.statueSquareBuilding);
    }

    /// <summary>Asks the server to place a statue on the square. Changes nothing if the server refuses this.</summary>
    async Task PlaceStatue(SquareStatueBuildingView square, string statueId)
    {
        var wasOtherStatueApplied = AppliedStatueId is not null;
        var result = await GameData.PlayerCity.RequestPosAddSquareStatueBuilding(statueId, SquareId);
        if (!result.TryGetResponse(out var response) || response.statueSquareBuilding is null || square.IsDestroyed)
            return;

        square.SetResponseAddBuilding(response.statueSquareBuilding, response.statueSquareData, wasOtherStatueApplied);
    }

    /// <summary>Ends the preview of another statue, and shows the applied one on the square and in the list.</summary>
    void ShowAppliedStatue()
    {
        previewStatueCell.NullIfDestroyed()?.SetPreviewing(false);
        SelectAppliedStatue();
        previewStatueCell?.SetPreviewing(true);
        ShowStatueOnSquare(previewStatueId);
    }
}
