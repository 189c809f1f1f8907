using static Vantor.UI.Kit.KitLocalization;

namespace Vantor.UI.Kit;

/// <summary>The section with texts on the sample page of the interface kit.</summary>
static class KitTextSection
{
    static readonly string[] sayings = ["saying_0", "saying_1", "saying_2"];

    public static void Build(SceneObject panel)
    {
        var textIndex = 0;
        var speech = panel.Speech(CharacterType.GRACE, ExpressionType.HAPPY);
        speech.ShowText(Say(sayings[0]), withAnimation: false);
        panel.Row(row =>
        {
            row.Button(ButtonStyle.See, Say("go_on"), () => speech.ShowText(Say(sayings[++textIndex % sayings.Length]), withAnimation: true), 130, 48);
            row.PercentageLabel().Set(12.5f);
            row.PercentageLabel().Set(-3);
            var timer = row.Timer(hasRing: true);
            timer.SetTimer(GameTimeController.GetServerCurrentTime().AddSeconds(40), totalTime: TimeSpan.FromSeconds(60));
        }).CentreChildren();
        panel.Requirements((RequirementsType.LEVEL, "experience"),
            (RequirementsType.NET_WORTH, "net_worth"), (RequirementsType.SC, "sc"), (RequirementsType.HC, "hc"))
            .Fill([Needs(RequirementsType.LEVEL, "12"),
                Needs(RequirementsType.NET_WORTH, HelperConvertAndFormat.FormatNumber(40_000)), Needs(RequirementsType.HC, "5")]);
    }

    static RequirementData Needs(RequirementsType type, string value) => new() { requirementType = EnumType.STATUS, requirementSubType = type, value = value };
}
