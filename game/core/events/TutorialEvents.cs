using Vantor.Tutorial;

namespace Vantor.Events;

public record OnTutorialChange(TutorialId tutorialId) : GameEvent;
