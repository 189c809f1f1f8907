using static Vantor.UI.Kit.KitLocalization;

namespace Vantor.UI.Kit;

/// <summary>The section with texts on the sample page of the interface kit.</summary>
static class UiKitTextSamples
{
    static readonly string[] textKeys = ["saying_0", "saying_1", "saying_2"];

    /// <summary>Adds a speech balloon with a button that shows its next text, and labels for percentages, remaining time and requirements.</summary>
    public static void Build(SceneObject panel)
    {
        var textIndex = 0;
        var speech = panel.AddSpeechBalloon(CharacterType.GRACE, ExpressionType.HAPPY);
        speech.ShowText(GetUiKitText(textKeys[textIndex]), withAnimation: false);

        var row = panel.AddRow().CentreChildrenVertically();
        row.AddButton(ButtonStyle.Navigation, GetUiKitText("go_on"), ShowNextText, width: 130, height: 48);
        AddPercentagesAndTimer(row);
        AddRequirements(panel);

        void ShowNextText()
        {
            textIndex = (textIndex + 1) % textKeys.Length;
            speech.ShowText(GetUiKitText(textKeys[textIndex]), withAnimation: true);
        }
    }

    /// <summary>Adds a gain and a loss in percent, and a timer whose ring shows that 40 of 60 seconds are left.</summary>
    static void AddPercentagesAndTimer(SceneObject row)
    {
        row.AddPercentageLabel().Set(12.5f);
        row.AddPercentageLabel().Set(-3);

        var endTime = GameTimeController.GetServerCurrentTime().AddSeconds(40);
        row.AddTimer(hasRing: true).SetTimer(endTime, totalTime: TimeSpan.FromSeconds(60));
    }

    /// <summary>Adds labels for four kinds of requirements. Only the filled ones are visible.</summary>
    static void AddRequirements(SceneObject panel)
    {
        var labels = panel.AddRequirementLabels((RequirementsType.LEVEL, "experience"),
            (RequirementsType.NET_WORTH, "net_worth"), (RequirementsType.SC, "sc"), (RequirementsType.HC, "hc"));
        labels.Fill([CreateRequirement(RequirementsType.LEVEL, "12"),
            CreateRequirement(RequirementsType.NET_WORTH, HelperConvertAndFormat.FormatNumber(40_000)), CreateRequirement(RequirementsType.HC, "5")]);
    }

    static RequirementData CreateRequirement(RequirementsType type, string value) =>
        new() { requirementType = EnumType.STATUS, requirementSubType = type, value = value };
}
