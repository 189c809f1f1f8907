namespace Vantor.UI;

partial class ImportantItemConfirmationView
{
    const float PortraitSize = 140;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("important item").FillParent();
        var view = root.Add<ImportantItemConfirmationView>();
        var page = root.AddDialog(new(TextTables.Rewards, "important_title"), panel =>
        {
            panel.AddRow(row =>
            {
                row.AddRoundPortrait(CharacterType.DOZAVEVI, ExpressionType.THOUGHTFUL, PortraitSize);
                view.question = row.AddEmptyText(Theme.Body);
                view.question.Object.SetSize(grow: 1);
            }, Theme.SpacingM).CentreChildrenVertically();
            panel.AddRow(row =>
            {
                row.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Rewards, "important_yes"), () => view.AnswerAndClose(true));
                row.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Rewards, "important_no"), () => view.AnswerAndClose(false))
                    .PressOnEnterKey();
            });
        }, width: 620, view.ClosePopup).ConvertToPage(PageName);
        page.onEnterPage.Add(view.OnEnterPage);
        page.onExitPage.Add(view.OnExitPage);
        return page;
    }
}
