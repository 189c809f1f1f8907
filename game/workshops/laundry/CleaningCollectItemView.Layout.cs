namespace Vantor.Cleanning;

partial class CleaningCollectItemView
{
    public static CleaningCollectItemView Build(SceneObject screen)
    {
        var home = screen.Child("clean item").FillParent();
        return home.Add<CleaningCollectItemView>(view =>
        {
            GroupTransition shown;
            (shown, view.itemCard) = home.ResultWindow(view.Leave, view.BuildChanges);
            view.page = home.Add<UIPage>(page => page.transitions = [shown.AddSounds()]);
            view.page.onEnterPage.Add(view.CountPrice);
            view.itemRevealView = ItemRevealView.Build(screen);
            view.itemRevealView.delayAnimation = 1.2f;
            view.itemRevealView.revealItemSound = new() { audioClip = AudioList.CLEANING_REVEAL, audioType = AudioType.SFX };
        });
    }

    void BuildChanges(SceneObject column)
    {
        column.ResultTitle(new(Texts.Workshops, "cleaning_done"));
        (dirtyPriceTextItem, cleanItemPriceTextItem) = column.WorthChange("sc");
        collectItemButton = column.CollectButton(new(Texts.Base, "collect"), () => CollectItem().Forget());
    }
}
