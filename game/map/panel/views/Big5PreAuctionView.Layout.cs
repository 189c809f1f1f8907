namespace Vantor;

partial class Big5PreAuctionView
{
    const int Slots = 5;
    const float NoteWidth = 432, ReadingTime = 3;

    public static BasePreAuctionView Build(SceneObject page)
    {
        var made = Build<Big5PreAuctionView>(page, static (body, view) =>
        {
            view.tabGroup = body.ItemTabs(Slots);
            view.tabGroup.onAwake = false;
            view.tabGroup.onSelectTabChange.Add(view.ChangeTab);
            var find = body.Row(row =>
            {
                view.itemCard = row.ItemCard();
                row.Column(column =>
                {
                    view.itemName = column.Text("", Theme.Heading);
                    view.netWorthTxt = column.Text("", Theme.CardName with { Size = 18, Align = TextAlign.Left });
                    view.lore = column.Text("", Theme.Label with { MinSize = 10 });
                }, 6, name: "about").Sized(grow: 1);
            }, Theme.Room, name: "find").Centred();
            view.note = PassingNote.Build(find, new(0.5f, 1), NoteWidth, 0);
            view.tabGroup.onLockedTabSelected.Add(_ => view.note.Tell(StringTables.Get(Texts.Map, "great_find_later"), ReadingTime));
            view.tabGroup.onSelectTabChange.Add(_ => view.note.transition.DoTween(false));
            view.allItemsCollectedBar = Bar(body);
            view.lockedContent = body.Column(view.BuildLocked, 0, name: "locked").Sized(height: Theme.ButtonHeight);
        });
        made.buttonContent = made.painelButtons.Find("entries")!;
        return made;
    }

    /// <summary>Builds what is shown instead of the entry buttons while the player can't bid for the item.</summary>
    void BuildLocked(SceneObject locked)
    {
        goToTaskTransition = Fading(locked.ActionButton(Style.Go, new LocalizedText(Texts.Map, "great_find_task"), GoToTasks).Object);
        missingLevel = RequirementAuctionView.Build(locked);
        missingLevel.Object.Filling();
        completedTaskTransition = Group("won", out var won);
        addToCollectionTransition = Fading(won.ActionButton(Style.See, new LocalizedText(Texts.Map, "great_find_place"), GoToCollections).Object);
        whereabouts = won.Text("", Theme.Heading with { Size = 18, Align = TextAlign.Centre });
        alreadyInCollectionTransition = Fading(whereabouts.Object);

        BaseTransition Group(string name, out SceneObject group)
        {
            group = locked.Child(name).Filling();
            return group.Fading();
        }

        static BaseTransition Fading(SceneObject one) => one.Filling().Fading();
    }
}
