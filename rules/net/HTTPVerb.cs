namespace Vantor;

/// <summary>The HTTP method of a server request.</summary>
public enum HTTPVerb
{
    GET = 0,
    POST = 1,
    PUT = 2,
    PATCH = 3,
    DELETE = 4,
}
