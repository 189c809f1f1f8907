using Vantor.App;

namespace Vantor.UI;

/// <summary>Registers a page for each layout of a character's message, for tests and screenshots.</summary>
public sealed class CharacterDialogPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        CreateRoute(CharacterDialogType.NONE, CharacterType.BOB, ExpressionType.HAPPY,
            static dialog => dialog.AddFade().AddDismissButton(GetText("not_now")).AddAcceptButton(GetText("one_more"))),
        CreateRoute(CharacterDialogType.LEFT, CharacterType.EDGAR, ExpressionType.THOUGHTFUL,
            static dialog => dialog.AddIcon("grandfather_clock_icon").AddDismissButton(GetText("not_now"))),
        CreateRoute(CharacterDialogType.RIGHT, CharacterType.ZEZUDI, ExpressionType.SURPRISED, static dialog => dialog.AddFade(fadeCloseDialog: true)
            .AddDismissButton(GetText("not_now")).AddPriceButton(GetText("one_more"), Currencies.CreateCost(CurrencyType.SC, 40))),
        CreateRoute(CharacterDialogType.TOP, CharacterType.DAREZEDIV, ExpressionType.NEUTRAL, static dialog => dialog.AddFade(fadeCloseDialog: true)),
        CreateRoute(CharacterDialogType.MIDDLE, CharacterType.DOZAVEVI, ExpressionType.HAPPY,
            static dialog => dialog.AddFade().AddIcon("jade_frog_icon").AddIcon2("royal_crown_icon").AddAcceptButton(GetText("one_more"))),
    ];

    static string GetText(string key) => StringTables.Get(TextTables.UiKit, key);

    static PageRoute CreateRoute(CharacterDialogType type, CharacterType speaker, ExpressionType expression, Action<DialogSettings> addParts) =>
        new($"talk {speaker}".ToLowerInvariant(), () =>
        {
            var dialog = new DialogSettings(speaker, expression, GetText($"saying_{(int)speaker % 3}"), type);
            addParts(dialog);
            Send(new TriggerShowDialog(dialog));
            return Task.CompletedTask;
        });
}
