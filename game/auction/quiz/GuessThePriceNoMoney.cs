namespace Vantor.UI;

/// <summary>The popup that tells the player that another guess is too expensive. The quiz then continues without it.</summary>
public class GuessThePriceNoMoney : Component
{
    void CloseAndContinueQuiz() => GoToResults();

    /// <summary>Closes the popup, and continues the quiz without another guess.</summary>
    public void GoToResults()
    {
        Send(new TriggerClosePopup());
        Send(new OnGuessThePriceNoMoneyClosed());
        World.Scenes.Find<GuessThePriceRetry>()?.Continue();
    }

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("quiz_no_money").FillParent();
        var view = root.Add<GuessThePriceNoMoney>();
        var dialog = root.AddDialog(new(TextTables.Auction, "quiz_no_money_title"), view.BuildContent, close: view.CloseAndContinueQuiz);
        return dialog.ConvertToPage(GuessThePricePageNames.NoMoneyPage);
    }

    void BuildContent(SceneObject panel)
    {
        panel.AddPopupMessage(new LocalizedText(TextTables.Auction, "quiz_no_money_text"));
        panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "generic_ok"), CloseAndContinueQuiz).PressOnEnterKey();
    }
}
