namespace Vantor;

partial class Big5PreAuctionView
{
    const int Slots = 5;
    const float NoteWidth = 432, MessageSeconds = 3;

    public static BasePreAuctionView Build(SceneObject parent)
    {
        var view = Build<Big5PreAuctionView>(parent, static (body, view) =>
        {
            view.tabGroup = body.ItemTabs(Slots);
            view.tabGroup.onAwake = false;
            view.tabGroup.onSelectTabChange.Add(view.ChangeTab);
            var itemRow = body.Row(row =>
            {
                view.itemCard = row.ItemCard();
                row.Column(column =>
                {
                    view.itemName = column.Text("", Theme.Heading);
                    view.netWorthTxt = column.Text("", Theme.CardName with { Size = 18, Align = TextAlign.Left });
                    view.lore = column.Text("", Theme.Label with { MinSize = 10 });
                }, 6, name: "about").SetSize(grow: 1);
            }, Theme.SpacingM, name: "find").CentreChildren();
            view.note = TemporaryMessage.Build(itemRow, new(0.5f, 1), NoteWidth, 0);
            view.tabGroup.onLockedTabSelected.Add(_ => view.note.Show(StringTables.Get(Texts.Map, "great_find_later"), MessageSeconds));
            view.tabGroup.onSelectTabChange.Add(_ => view.note.transition.DoTween(false));
            view.allItemsCollectedBar = AddProgressBar(body);
            view.lockedContent = body.Column(view.BuildLocked, 0, name: "locked").SetSize(height: Theme.ButtonHeight);
        });
        view.buttonContent = view.painelButtons.Find("entries")!;
        return view;
    }

    /// <summary>Builds the parts that replace the entry buttons while the player can't enter the item's auction.</summary>
    void BuildLocked(SceneObject parent)
    {
        goToTaskTransition = AddFade(parent.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.Map, "great_find_task"), GoToTasks).Object);
        missingLevel = RequirementAuctionView.Build(parent);
        missingLevel.Object.FillParent();
        completedTaskTransition = AddGroup("won", out var won);
        addToCollectionTransition = AddFade(won.ActionButton(ButtonStyle.See, new LocalizedText(Texts.Map, "great_find_place"), GoToCollections).Object);
        itemLocationText = won.Text("", Theme.Heading with { Size = 18, Align = TextAlign.Centre });
        alreadyInCollectionTransition = AddFade(itemLocationText.Object);

        BaseTransition AddGroup(string name, out SceneObject group)
        {
            group = parent.Child(name).FillParent();
            return group.AddFadeTransition();
        }

        static BaseTransition AddFade(SceneObject child) => child.FillParent().AddFadeTransition();
    }
}
