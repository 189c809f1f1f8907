namespace Vantor;

/// <summary>The versions in which a tutorial stage can exist.</summary>
[SerializedByName(0)]
public enum TutorialVersionType
{
    NONE = -1,
    V1 = 0,
    V2 = 1,
    V3 = 2,
    V4 = 3,
    V5 = 4,
    V6 = 5,
    V7 = 6,
    V8 = 7,
}
