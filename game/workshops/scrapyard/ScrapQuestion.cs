namespace Vantor.UI;

/// <summary>Asks for a confirmation before a valuable item is dismantled. Shows the item's price, and what the player gets for it.</summary>
public sealed class ScrapQuestion : Component
{
    /// <summary>The price in coins from which an item needs a confirmation.</summary>
    const int Dear = 2_000;

    const float PictureSize = 132, Width = 620;

    BaseTransition dialog = null!;
    Image picture = null!;
    Text itemName = null!, whole = null!, pieces = null!;
    TaskCompletionSource<bool>? answer;

    public bool IsOpen => dialog.hasEntered;

    public static ScrapQuestion Build(SceneObject page) => page.Child("scrap question").Filling().Add<ScrapQuestion>(question =>
        question.dialog = question.Object.Dialog(new(Texts.Dismantle, "scrap_title"), panel =>
        {
            panel.Row(row =>
            {
                question.picture = row.Picture(null, PictureSize);
                row.Column(column =>
                {
                    question.itemName = column.Text("", Theme.Heading);
                    question.whole = Line(column, "scrap_whole");
                    question.pieces = Line(column, "scrap_pieces");
                }).Sized(grow: 1);
            }, Theme.Wide).Centred();
            panel.Row(row =>
            {
                row.ActionButton(Style.Quiet, new LocalizedText(Texts.Dismantle, "scrap_yes"), () => question.Answer(true));
                row.ActionButton(Style.Go, new LocalizedText(Texts.Dismantle, "scrap_no"), () => question.Answer(false)).OnEnter();
            });
        }, Width, () => question.Answer(false)));

    static Text Line(SceneObject column, string label)
    {
        Text value = null!;
        column.Row(row =>
        {
            row.Text(new LocalizedText(Texts.Dismantle, label), Theme.Label with { Size = 17 }).Object.Sized(grow: 1);
            value = row.Text("", Theme.Number with { Size = 20 });
        }, Theme.Gap).Centred();
        return value;
    }

    /// <summary>Returns true if the item may be dismantled. The player is asked about valuable items and about all finished vehicles.</summary>
    /// <param name="gives">A text that says what the player gets from the item.</param>
    public Task<bool> Ask(RuntimeItemData item, string gives)
    {
        if (item.price < Dear && item.Kind.itemType != ItemType.ASSEMBLED_ITEM)
            return Task.FromResult(true);
        Answer(false);
        picture.Picture = Icons.Portrait(item.itemConfigId);
        itemName.Content = item.GetItemName();
        whole.Content = Coins(item.price);
        pieces.Content = gives;
        answer = new(TaskCreationOptions.RunContinuationsAsynchronously);
        dialog.DoTween(true);
        return answer.Task;
    }

    public static string Coins(int amount) => $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.SC)} {HelperConvertAndFormat.FormatNumber(amount)}";

    void Answer(bool mayGo)
    {
        if (answer is not { } asked)
            return;
        answer = null;
        dialog.DoTween(false);
        asked.SetResult(mayGo);
    }
}
