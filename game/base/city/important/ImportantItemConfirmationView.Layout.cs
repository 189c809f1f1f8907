namespace Vantor.UI;

partial class ImportantItemConfirmationView
{
    const float PortraitSize = 140;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("important item").FillParent();
        var view = root.Add<ImportantItemConfirmationView>();
        var page = root.Dialog(new(Texts.Gains, "important_title"), panel =>
        {
            panel.Row(row =>
            {
                row.Portrait(CharacterType.DOZAVEVI, ExpressionType.THOUGHTFUL, PortraitSize);
                view.question = row.Text("", Theme.Body);
                view.question.Object.SetSize(grow: 1);
            }, Theme.SpacingM).CentreChildren();
            panel.Row(row =>
            {
                row.ActionButton(ButtonStyle.Secondary, new LocalizedText(Texts.Gains, "important_yes"), () => view.Answer(true));
                row.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.Gains, "important_no"), () => view.Answer(false)).PressOnEnter();
            });
        }, 620, view.ClosePopup).AsPage(PageName);
        page.onEnterPage.Add(view.OnEnterPage);
        page.onExitPage.Add(view.OnExitPage);
        return page;
    }
}
