namespace Vantor.UI;

/// <summary>The popup that tells the player that another guess is too expensive. The quiz then continues without it.</summary>
public class GuessThePriceNoMoney : Component
{
    public void GoToResults()
    {
        Send(new TriggerClosePopup());
        Send(new OnGuessThePriceNoMoneyClosed());
        World.Scenes.Find<GuessThePriceRetry>()?.Continue();
    }

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("quiz_no_money").FillParent();
        var view = root.Add<GuessThePriceNoMoney>();
        return root.Dialog(new(Texts.Auction, "quiz_no_money_title"), panel =>
        {
            panel.Message(new LocalizedText(Texts.Auction, "quiz_no_money_text"));
            panel.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Base, "generic_ok"), view.GoToResults).PressOnEnter();
        }, close: view.GoToResults).AsPage(QuizPages.NoMoney);
    }
}
