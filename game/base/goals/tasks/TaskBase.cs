namespace Vantor;

/// <summary>Presents one task of the season: in words, and by the way to where it is done.</summary>
public abstract class TaskBase
{
    /// <summary>The server's record; it is only read here.</summary>
    public TaskSaveData taskSaveData { get; private set; } = null!;
    public TaskConfigData taskConfigData { get; private set; } = null!;

    public TaskBase Fill(TaskSaveData task, TaskConfigData config)
    {
        (taskSaveData, taskConfigData) = (task, config);
        return this;
    }

    public virtual string GetTaskDescription() => Say("", taskSaveData.goal);

    public virtual bool HasGoTo() => true;

    public abstract void GoTo(int playerLevel);

    /// <summary>What the task is about. One that names nothing known can't be shown.</summary>
    protected T ReadExtra<T>() where T : struct, Enum => Enum.Parse<T>(taskSaveData.extra);

    /// <summary>The text of this kind of task, filled.</summary>
    /// <param name="variant">One of several texts of a kind.</param>
    protected string Say(string variant, params ReadOnlySpan<object?> arguments) =>
        TextFormat.Fill(StringTables.Get(Texts.Tasks, taskConfigData.GetTaskLocalizationId() + (variant.Length > 0 ? "_" + variant.ToLowerInvariant() : "")), arguments);

    protected string GetRarityDescription(TaskRarityType taskRarityType) => Say(taskRarityType.ToString(), taskSaveData.goal);

    protected string GetAuctionDifficultDescription(InvestmentType investmentType) => Say(investmentType == InvestmentType.NONE ? "" : investmentType.ToString(), taskSaveData.goal);

    protected string GetCategoryDescription(string category) => Say("", taskSaveData.goal, HelperCore.GetLocalizedCategory(category));

    protected string GetItemStateDescription((ItemState State, AppraisalStatus Status) item) =>
        Say("", taskSaveData.goal, item.Status == AppraisalStatus.NONE ? HelperCore.GetLocalizedState(item.State) : HelperCore.GetLocalizedAppraisalStatus(item.Status));

    /// <summary>Names a material by its picture.</summary>
    protected string GetCurrencyDescription(CurrencyType currencyType) => Say("", taskSaveData.goal, $" {HelperConvertAndFormat.GetTextIcon(currencyType)} ");

    public static List<Rarity> GetRarityByType(TaskRarityType taskRarityType) => taskRarityType switch
    {
        TaskRarityType.LOW => [Rarity.COMMON, Rarity.UNCOMMON],
        TaskRarityType.HIGH => [Rarity.RARE, Rarity.EPIC, Rarity.LEGENDARY],
        _ => [],
    };

    /// <summary>A state, or else what an appraisal has shown.</summary>
    public static (ItemState State, AppraisalStatus Status) ParseItemState(string value) =>
        Enum.TryParse<ItemState>(value, out var state) ? (state, AppraisalStatus.NONE)
        : Enum.TryParse<AppraisalStatus>(value, out var status) ? (ItemState.NORMAL, status)
        : (ItemState.NORMAL, AppraisalStatus.UNAPPRAISED);
}
