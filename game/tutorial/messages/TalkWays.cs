using Vantor.App;

namespace Vantor.UI;

/// <summary>Shows a character's message in each layout, for tests and screenshots.</summary>
public sealed class TalkWays : IPageWays
{
    public IEnumerable<PageWay> Ways =>
    [
        Talk(CharacterDialogType.NONE, CharacterType.BOB, ExpressionType.HAPPY, static talk => talk.AddFade().AddDismissButton(Say("not_now")).AddAcceptButton(Say("one_more"))),
        Talk(CharacterDialogType.LEFT, CharacterType.EDGAR, ExpressionType.THOUGHTFUL, static talk => talk.AddIcon("grandfather_clock_icon").AddDismissButton(Say("not_now"))),
        Talk(CharacterDialogType.RIGHT, CharacterType.ZEZUDI, ExpressionType.SURPRISED, static talk => talk.AddFade(true).AddDismissButton(Say("not_now")).AddPriceButton(Say("one_more"), Currencies.CreateCost(CurrencyType.SC, 40))),
        Talk(CharacterDialogType.TOP, CharacterType.DAREZEDIV, ExpressionType.NEUTRAL, static talk => talk.AddFade(true)),
        Talk(CharacterDialogType.MIDDLE, CharacterType.DOZAVEVI, ExpressionType.HAPPY, static talk => talk.AddFade().AddIcon("jade_frog_icon").AddIcon2("royal_crown_icon").AddAcceptButton(Say("one_more"))),
    ];

    static string Say(string key) => StringTables.Get(Texts.Kit, key);

    static PageWay Talk(CharacterDialogType type, CharacterType who, ExpressionType face, Action<DialogSettings> fill) => new($"talk {who}".ToLowerInvariant(), () =>
    {
        var talk = new DialogSettings(who, face, Say($"saying_{(int)who % 3}"), type);
        fill(talk);
        Send(new TriggerShowDialog(talk));
        return Task.CompletedTask;
    });
}
