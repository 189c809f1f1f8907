using Engine;

namespace Vantor.UI.Kit;

/// <summary>The parts of the kit page that write.</summary>
static class KitWords
{
    static readonly string[] sayings = ["That lamp? My aunt had <b>the very same</b>.", "Look behind the boxes: there is always something behind the boxes.", "Forty coins. Not one more!"];

    public static void Build(SceneObject panel)
    {
        var said = 0;
        var speech = panel.Speech(CharacterType.GRACE, ExpressionType.HAPPY);
        speech.ShowText(sayings[0], withAnimation: false);
        panel.Row(row =>
        {
            row.Button(Style.See, "Go on", () => speech.ShowText(sayings[++said % sayings.Length], withAnimation: true), 130, 48);
            row.Percentage().Set(12.5f);
            row.Percentage().Set(-3);
            var timer = row.Timer(hasRing: true);
            timer.SetTimer(GameTimeController.GetServerCurrentTime().AddSeconds(40), totalTime: TimeSpan.FromSeconds(60));
        }).Centred();
        panel.Requirements((RequirementsType.LEVEL, "experience"), (RequirementsType.NET_WORTH, "net_worth"), (RequirementsType.SC, "sc"), (RequirementsType.HC, "hc"))
            .Fill([Needs(RequirementsType.LEVEL, "12"), Needs(RequirementsType.NET_WORTH, "40,000"), Needs(RequirementsType.HC, "5")]);
    }

    static RequirementData Needs(RequirementsType type, string value) => new() { requirementType = EnumType.STATUS, requirementSubType = type, value = value };
}
