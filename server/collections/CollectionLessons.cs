namespace Vantor.Server;

sealed class CollectionLessons : ILessons
{
    public IEnumerable<Lesson> Lessons =>
    [
        new(TutorialStageType.Collections, 2, static playerEvent => playerEvent is PiecePlaced),
        new(TutorialStageType.Gallery, 6, static playerEvent => playerEvent is GalleryPublished),
    ];
}
