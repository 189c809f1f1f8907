namespace Vantor.UI;

partial class ImportantItemConfirmationView
{
    const float Asker = 140;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("important item").Filling();
        var view = home.Add<ImportantItemConfirmationView>();
        var page = home.Dialog(new(Texts.Gains, "important_title"), panel =>
        {
            panel.Row(row =>
            {
                row.Portrait(CharacterType.DOZAVEVI, ExpressionType.THOUGHTFUL, Asker);
                view.question = row.Text("", Theme.Body);
                view.question.Object.Sized(grow: 1);
            }, Theme.Room).Centred();
            panel.Row(row =>
            {
                row.ActionButton(Style.Quiet, new LocalizedText(Texts.Gains, "important_yes"), () => view.Answer(true));
                row.ActionButton(Style.Go, new LocalizedText(Texts.Gains, "important_no"), () => view.Answer(false)).OnEnter();
            });
        }, 620, view.ClosePopup).Page(PageName);
        page.onEnterPage.Add(view.OnEnterPage);
        page.onExitPage.Add(view.OnExitPage);
        return page;
    }
}
