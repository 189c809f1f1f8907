namespace Vantor.UI;

/// <summary>A row that shows one benefit of a building's level, such as its number of slots, and how much an upgrade adds to it.</summary>
public class BenefitBuildingView : Component
{
    const string BENEFIT_TYPE_FORMAT_LOCALIZATION_KEY = "benefit_{0}", BENEFIT_TYPE_FORMAT_EXTRA_FIELD_LOCALIZATION_KEY = "_{0}";

    /// <summary>Seconds for which the particles remain visible after the number has stopped pulsing.</summary>
    const float ParticleRestSeconds = 0.1f;

    const float FullTimePercent = 100;

    public SettingsValueFeedback feedbackSettings = GameData.Get<SettingsValueFeedback>();

    /// <summary>The type of benefit that this row shows. It ignores all others.</summary>
    public BenefitType benefitType;

    /// <summary>
    /// Only used in rows for net worth. True shows the percentage by which a gallery multiplies the net worth of its exhibits.
    /// False shows the net worth of the building itself.
    /// </summary>
    public bool showsExhibitValue;
    public Text benefitNameText = null!, benefitValueText = null!, increasedValueText = null!;
    public ScaleTransition? benefitValueFeedbackTransition;
    public SceneObject? benefitValueFeedbackParticle;
    public Colour defaultIncreasedValueColor = Colour.White;

    /// <summary>A fixed number that the row adds to the value of the benefit.</summary>
    public int valueModifier;
    public bool showPlus;

    /// <summary>Objects that are only visible if the rows form a grid, such as the background of each row.</summary>
    public List<SceneObject> gridObjects = [];

    Routine? pulseRoutine;

    string FormatValue(float value) => FormatBenefitValue(benefitType, showsExhibitValue, value);

    /// <summary>Returns the value as a text, with a percent sign if this benefit is a percentage.</summary>
    static string FormatBenefitValue(BenefitType type, bool isForExhibits, float value)
    {
        var isInteger = value % 1 == 0;
        var number = value.ToString(isInteger ? "N0" : "F2", CultureInfo.CurrentCulture);
        var isPercentage = isForExhibits || type is BenefitType.TIME or BenefitType.XP or BenefitType.DROPRATE;
        return isPercentage ? HelperConvertAndFormat.FormatPercent(number) : number;
    }

    /// <summary>Shows a benefit in this row. Does nothing if the row is for another type of benefit.</summary>
    /// <param name="extraTextField">The end of the text key if the building has a special name for this benefit; otherwise null.</param>
    /// <param name="increasedBenefitValue">How much an upgrade adds to the value. Null shows no increase.</param>
    /// <param name="forceShowIncreaseIcon">Whether to show the arrow beside the increase even if there is none.</param>
    /// <param name="showIncreaseFeedback">Whether the increase is emphasised by an animation.</param>
    /// <param name="hideIfZero">Whether to hide the row if the upgrade adds nothing.</param>
    public void FillBenefitView(float currentValue, BenefitType benefitType, string? extraTextField = null, float? increasedBenefitValue = null,
        bool forceShowIncreaseIcon = false, bool showIncreaseFeedback = false, bool hideIfZero = false)
    {
        if (benefitType == BenefitType.NONE || benefitType != this.benefitType)
            return;

        // the net worth of exhibits has a special name, and a row of its own
        var isForExhibits = !string.IsNullOrEmpty(extraTextField);
        if (benefitType == BenefitType.NW && isForExhibits != showsExhibitValue)
            return;

        if (hideIfZero && increasedBenefitValue == 0)
        {
            ShowBenefitView(false);
            return;
        }

        // the settings contain the percentage of the usual time that a task takes, but the row shows the percentage that the player saves
        if (benefitType == BenefitType.TIME)
        {
            currentValue = FullTimePercent - currentValue;
            increasedBenefitValue = -increasedBenefitValue;
        }

        ShowBenefitView(true);
        SetNameBenefit(extraTextField);
        var plusIcon = showPlus ? HelperConvertAndFormat.GetTextIcon(EnumIcons.PLUS) + " " : "";
        benefitValueText.Content = plusIcon + FormatValue(valueModifier + currentValue);
        SetIncreasedBenefit(increasedBenefitValue ?? 0, forceShowIncreaseIcon, showIncreaseFeedback);
    }

    void SetNameBenefit(string? extra) => benefitNameText.Content = GetBenefitName(benefitType, extra);

    /// <summary>Returns the name of a benefit in the player's language.</summary>
    /// <param name="extra">The end of the text key if the building has a special name for this benefit; otherwise null.</param>
    public static string GetBenefitName(BenefitType type, string? extra)
    {
        var key = string.Format(BENEFIT_TYPE_FORMAT_LOCALIZATION_KEY, type.ToString().ToLowerInvariant());
        if (!string.IsNullOrEmpty(extra))
            key += string.Format(BENEFIT_TYPE_FORMAT_EXTRA_FIELD_LOCALIZATION_KEY, extra);
        return StringTables.Get(TextTables.Common, key);
    }

    /// <summary>Returns the text for the increase of a benefit, such as "+5".</summary>
    public static string FormatIncrease(BenefitType type, bool isForExhibits, float increase)
    {
        // the settings contain how long a task takes, but players see how much time they save
        var shownIncrease = type == BenefitType.TIME ? -increase : increase;
        return FormatWithSign(type, isForExhibits, shownIncrease);
    }

    static string FormatWithSign(BenefitType type, bool isForExhibits, float value)
    {
        var sign = value > 0 ? "+" : "-";
        return sign + FormatBenefitValue(type, isForExhibits, MathF.Abs(value));
    }

    /// <summary>Shows by how much an upgrade changes the benefit, with an arrow that points up or down.</summary>
    /// <param name="showsArrowAlways">Whether to show an arrow that points up if the upgrade changes nothing.</param>
    void SetIncreasedBenefit(float change, bool showsArrowAlways, bool showsFeedback)
    {
        var hasChange = change != 0;
        var hasArrow = hasChange || showsArrowAlways;
        if (!hasArrow)
        {
            increasedValueText.Content = "";
            increasedValueText.Tint = defaultIncreasedValueColor;
            return;
        }

        if (hasChange && showsFeedback && Object.IsActiveInHierarchy)
        {
            ResetIncreaseFeedback();
            pulseRoutine = StartRoutine(AnimatePulse());
        }

        var amount = hasChange ? FormatWithSign(benefitType, showsExhibitValue, change) : "";
        var arrow = HelperConvertAndFormat.GetTextIcon(change < 0 ? EnumIcons.DOWN : EnumIcons.UP);
        increasedValueText.Content = $"{amount} {arrow}";
        increasedValueText.Tint = feedbackSettings.Data.raiseColor;
    }

    /// <summary>Enlarges the value for a moment, and shows particles around it.</summary>
    IEnumerator AnimatePulse()
    {
        if (benefitValueFeedbackTransition is not { } enlargement)
            yield break;

        enlargement.SetState(true); // the value is large immediately
        enlargement.Hide(); // and then shrinks slowly to its usual size
        benefitValueFeedbackParticle?.SetActive(true);
        yield return new WaitSeconds(enlargement.movementTime + ParticleRestSeconds);

        benefitValueFeedbackParticle?.SetActive(false);
        pulseRoutine = null;
    }

    /// <summary>Stops the animation that emphasises an increase, and shows the value in its usual size.</summary>
    public void ResetIncreaseFeedback()
    {
        if (pulseRoutine is null)
            return;

        pulseRoutine.Stop();
        pulseRoutine = null;

        var enlargement = benefitValueFeedbackTransition;
        enlargement?.SetState(false);
        benefitValueFeedbackParticle?.SetActive(false);
    }

    protected override void OnDestroyed() => ResetIncreaseFeedback();

    public void ShowBenefitView(bool show) => Object.SetActive(show);

    /// <summary>Hides the row until it is filled again.</summary>
    public void ResetBenefitView()
    {
        ResetIncreaseFeedback();
        ShowBenefitView(false);
    }

    public BenefitType GetTypeBenefit() => benefitType;

    public void SetGridObjectsActive(bool active) => gridObjects.ForEach(gridObject => gridObject.SetActive(active));
}
