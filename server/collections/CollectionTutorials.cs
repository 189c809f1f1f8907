namespace Vantor.Server;

sealed class CollectionTutorials : IFeatureTutorials
{
    public IEnumerable<Tutorial> Tutorials =>
    [
        new(TutorialStageType.Collections, UnlockLevel: 2, static playerEvent => playerEvent is CollectionItemPlacedEvent),
        new(TutorialStageType.Gallery, UnlockLevel: 6, static playerEvent => playerEvent is GalleryRoomChangedEvent),
    ];
}
