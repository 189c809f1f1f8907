using Vantor.App;

namespace Vantor.UI;

/// <summary>Shows a character's message in each layout, for tests and screenshots.</summary>
public sealed class CharacterDialogPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        CreateRoute(CharacterDialogType.NONE, CharacterType.BOB, ExpressionType.HAPPY,
            static talk => talk.AddFade().AddDismissButton(GetText("not_now")).AddAcceptButton(GetText("one_more"))),
        CreateRoute(CharacterDialogType.LEFT, CharacterType.EDGAR, ExpressionType.THOUGHTFUL,
            static talk => talk.AddIcon("grandfather_clock_icon").AddDismissButton(GetText("not_now"))),
        CreateRoute(CharacterDialogType.RIGHT, CharacterType.ZEZUDI, ExpressionType.SURPRISED, static talk => talk.AddFade(true)
            .AddDismissButton(GetText("not_now")).AddPriceButton(GetText("one_more"), Currencies.CreateCost(CurrencyType.SC, 40))),
        CreateRoute(CharacterDialogType.TOP, CharacterType.DAREZEDIV, ExpressionType.NEUTRAL, static talk => talk.AddFade(true)),
        CreateRoute(CharacterDialogType.MIDDLE, CharacterType.DOZAVEVI, ExpressionType.HAPPY,
            static talk => talk.AddFade().AddIcon("jade_frog_icon").AddIcon2("royal_crown_icon").AddAcceptButton(GetText("one_more"))),
    ];

    static string GetText(string key) => StringTables.Get(Texts.Kit, key);

    static PageRoute CreateRoute(CharacterDialogType type, CharacterType who, ExpressionType face, Action<DialogSettings> fill) =>
        new($"talk {who}".ToLowerInvariant(), () =>
        {
            var talk = new DialogSettings(who, face, GetText($"saying_{(int)who % 3}"), type);
            fill(talk);
            Send(new TriggerShowDialog(talk));
            return Task.CompletedTask;
        });
}
