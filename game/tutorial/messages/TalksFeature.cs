namespace Vantor.UI;

/// <summary>Characters speak wherever the player is.</summary>
public sealed class TalksFeature : IFeature
{
    public void AddTo(World world)
    {
        LastingSystems.Add(world, static owner => GenericCharacterDialog.Build(Canvas.Create("talks", LastingSystems.TalkOrder, owner).Object));
        Sample(CharacterDialogType.NONE, CharacterType.BOB, ExpressionType.HAPPY, static talk => talk.AddFade().AddDismissButton(Say("not_now")).AddAcceptButton(Say("one_more")));
        Sample(CharacterDialogType.LEFT, CharacterType.EDGAR, ExpressionType.THOUGHTFUL, static talk => talk.AddIcon("grandfather_clock_icon").AddDismissButton(Say("not_now")));
        Sample(CharacterDialogType.RIGHT, CharacterType.ZEZUDI, ExpressionType.SURPRISED, static talk => talk.AddFade(true).AddDismissButton(Say("not_now")).AddPriceButton(Say("one_more"), Currencies.CreateCost(CurrencyType.SC, 40)));
        Sample(CharacterDialogType.TOP, CharacterType.DAREZEDIV, ExpressionType.NEUTRAL, static talk => talk.AddFade(true));
        Sample(CharacterDialogType.MIDDLE, CharacterType.DOZAVEVI, ExpressionType.HAPPY, static talk => talk.AddFade().AddIcon("jade_frog_icon").AddIcon2("royal_crown_icon").AddAcceptButton(Say("one_more")));

        static string Say(string key) => StringTables.Get(Texts.Kit, key);

        void Sample(CharacterDialogType type, CharacterType who, ExpressionType face, Action<DialogSettings> fill) => SamplePage.Register(world, $"talk {who}".ToLowerInvariant(), static _ => { }, () =>
        {
            var talk = new DialogSettings(who, face, Say($"saying_{(int)who % 3}"), type);
            fill(talk);
            Send(new TriggerShowDialog(talk));
        });
    }
}
