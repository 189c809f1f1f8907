namespace Engine;

/// <summary>Raised capital letters, digits and signs, made of straight strokes. The text stands centred on its origin and faces the z axis.</summary>
readonly record struct TextShape(string Text, float Height)
{
    // in units of the grid on which the letters are drawn
    const float StrokeWidth = 1, LetterGap = 1.7f, SpaceWidth = 2, GridHeight = 6;

    // Each letter is drawn with lines on a grid of 4 by 6. Two digits are a point (x, y), and a comma begins a new
    // line. Very sharp bends also need a new line, because they can't be mitred.
    static readonly Dictionary<char, string> letters = new()
    {
        ['A'] = "00 04 16 36 44 40,02 42",
        ['B'] = "00 06 36 45 44 33 03,33 42 41 30 00",
        ['C'] = "41 30 10 01 05 16 36 45",
        ['D'] = "00 06 26 44 42 20 00",
        ['E'] = "40 00 06 46,03 33",
        ['F'] = "00 06 46,03 33",
        ['G'] = "45 36 16 05 01 10 30 41 43 23",
        ['H'] = "00 06,40 46,03 43",
        ['I'] = "20 26",
        ['J'] = "01 10 30 41 46",
        ['K'] = "00 06,46 03,03 40",
        ['L'] = "06 00 40",
        ['M'] = "00 06,06 23 46,46 40",
        ['N'] = "00 06,06 40,40 46",
        ['O'] = "10 01 05 16 36 45 41 30 10",
        ['P'] = "00 06 36 45 44 33 03",
        ['Q'] = "10 01 05 16 36 45 41 30 10,22 40",
        ['R'] = "00 06 36 45 44 33 03,23 40",
        ['S'] = "01 10 30 41 42 33 13 04 05 16 36 45",
        ['T'] = "20 26,06 46",
        ['U'] = "06 01 10 30 41 46",
        ['V'] = "06 20,20 46",
        ['W'] = "06 10,10 23,23 30,30 46",
        ['X'] = "00 46,06 40",
        ['Y'] = "06 23 46,23 20",
        ['Z'] = "06 46,46 00,00 40",
        ['0'] = "10 01 05 16 36 45 41 30 10",
        ['1'] = "15 26,26 20,10 30",
        ['2'] = "05 16 36 45 44 00,00 40",
        ['3'] = "05 16 36 45 44 33 42 41 30 10 01,13 33",
        ['4'] = "30 36,36 02,02 42",
        ['5'] = "46 06 03 33 42 41 30 00",
        ['6'] = "45 36 16 05 01 10 30 41 42 33 03",
        ['7'] = "06 46,46 10",
        ['8'] = "13 04 05 16 36 45 44 33 13 02 01 10 30 41 42 33",
        ['9'] = "01 10 30 41 45 36 16 05 04 13 43",
        ['-'] = "13 33",
        ['.'] = "20 20",
        [':'] = "21 21,24 24",
        ['!'] = "26 22,20 20",
        ['?'] = "05 16 36 45 44 23 22,20 20",
        ['+'] = "21 25,03 43",
        ['$'] = "01 10 30 41 42 33 13 04 05 16 36 45,20 26",
        ['%'] = "00 46,05 05,41 41",
        ['\''] = "26 25",
        ['/'] = "00 46",
        ['&'] = "40 05 16 25 24 02 01 10 20 42",
    };

    /// <summary>Adds all letters of the text to a mesh.</summary>
    public void AddTo(MeshBuilder mesh)
    {
        // the outer half of a stroke is outside the grid, both at the top and at the bottom
        var metresPerGridUnit = Height / (GridHeight + StrokeWidth);
        var letterStart = -GetWidth() / 2;
        foreach (var letter in Text)
        {
            var lines = FindLines(letter);
            if (lines is not null)
            {
                // the leftmost point of the letter's lines moves to the start of the letter
                var (left, _) = GetHorizontalExtent(lines);
                var offsetX = letterStart - left;
                foreach (var line in lines.Split(','))
                    AddLine(mesh, line, offsetX, metresPerGridUnit);
            }

            letterStart += GetLetterWidth(lines) + LetterGap;
        }
    }

    /// <summary>Returns the width of the whole text in units of the grid.</summary>
    float GetWidth()
    {
        var width = -LetterGap;
        foreach (var letter in Text)
            width += GetLetterWidth(FindLines(letter)) + LetterGap;
        return width;
    }

    /// <summary>Returns the lines of a letter; null for a space, and for signs that can't be drawn.</summary>
    static string? FindLines(char letter) => letters.GetValueOrDefault(char.ToUpperInvariant(letter));

    static float GetLetterWidth(string? lines)
    {
        if (lines is null)
            return SpaceWidth;

        var (left, right) = GetHorizontalExtent(lines);
        return right - left;
    }

    /// <summary>Returns the smallest and the largest x of a letter's lines.</summary>
    static (float Left, float Right) GetHorizontalExtent(string lines)
    {
        var left = int.MaxValue;
        var right = int.MinValue;
        foreach (var point in lines.Split(' ', ','))
        {
            var x = point[0] - '0';
            left = Math.Min(left, x);
            right = Math.Max(right, x);
        }

        return (left, right);
    }

    /// <summary>Adds a bar of even thickness along a line, with mitred bends.</summary>
    /// <param name="offsetX">The place of the letter in the text, in units of the grid.</param>
    static void AddLine(MeshBuilder mesh, string line, float offsetX, float metresPerGridUnit)
    {
        var points = ReadPoints(line, offsetX);
        var firstDirection = GetDirection(points, 0);
        var lastDirection = GetDirection(points, points.Length - 2);
        var isRing = points.Length > 2 && points[0] == points[^1];
        if (!isRing)
        {
            points[0] -= firstDirection * (StrokeWidth / 2);
            points[^1] += lastDirection * (StrokeWidth / 2);
        }

        // a ring continues at its other end, and an open line goes straight on
        var directionBeforeStart = isRing ? lastDirection : firstDirection;
        var directionAfterEnd = isRing ? firstDirection : lastDirection;
        var toRightEdge = GetOffsetsToRightEdge(points, directionBeforeStart, directionAfterEnd);

        var depth = mesh.IsSimplified ? metresPerGridUnit * 0.4f : metresPerGridUnit;
        for (var index = 0; index + 1 < points.Length; index++)
        {
            var next = index + 1;
            var piece = new StrokePiece(
                StartLeft: (points[index] - toRightEdge[index]) * metresPerGridUnit,
                StartRight: (points[index] + toRightEdge[index]) * metresPerGridUnit,
                EndRight: (points[next] + toRightEdge[next]) * metresPerGridUnit,
                EndLeft: (points[next] - toRightEdge[next]) * metresPerGridUnit);
            var isFirstPiece = index == 0;
            var isLastPiece = next == points.Length - 1;
            AddStrokePiece(mesh, piece, depth, hasStartFace: isFirstPiece && !isRing, hasEndFace: isLastPiece && !isRing);
        }
    }

    /// <summary>Reads the points of a line such as "00 04 16". They are raised by half a stroke, so that the text stands on its origin.</summary>
    static Vector2[] ReadPoints(string line, float offsetX)
    {
        var pointTexts = line.Split(' ');
        var points = new Vector2[pointTexts.Length];
        for (var index = 0; index < points.Length; index++)
        {
            var x = pointTexts[index][0] - '0';
            var y = pointTexts[index][1] - '0';
            points[index] = new Vector2(x + offsetX, y + StrokeWidth / 2);
        }

        return points;
    }

    /// <summary>Returns the direction from a point to the next one. Where both are equal, the line is a dot, which is drawn upright.</summary>
    static Vector2 GetDirection(Vector2[] points, int index) =>
        points[index] == points[index + 1] ? Vector2.UnitY : Vector2.Normalize(points[index + 1] - points[index]);

    /// <summary>Returns the vector from each point to the right edge of the stroke. The left edge is at the same distance on the other side.</summary>
    static Vector2[] GetOffsetsToRightEdge(Vector2[] points, Vector2 directionBeforeStart, Vector2 directionAfterEnd)
    {
        var toRightEdge = new Vector2[points.Length];
        for (var index = 0; index < points.Length; index++)
        {
            var directionBefore = index > 0 ? GetDirection(points, index - 1) : directionBeforeStart;
            var directionAfter = index + 1 < points.Length ? GetDirection(points, index) : directionAfterEnd;
            toRightEdge[index] = GetOffsetToRightEdge(directionBefore, directionAfter);
        }

        return toRightEdge;
    }

    /// <summary>Returns the vector from a bend of a line to the right edge of the stroke. It is longer than half a stroke, because both pieces of the line meet
    /// there.</summary>
    static Vector2 GetOffsetToRightEdge(Vector2 directionBefore, Vector2 directionAfter)
    {
        var middleDirection = Vector2.Normalize(directionBefore + directionAfter);
        var toRight = new Vector2(middleDirection.Y, -middleDirection.X);
        return toRight * (StrokeWidth / 2 / MathF.Max(0.5f, Vector2.Dot(middleDirection, directionAfter)));
    }

    /// <summary>Adds a straight piece of a stroke, with its front and its sides. The back is never seen.</summary>
    /// <param name="hasStartFace">True if nothing is connected to the start, so that it needs a surface.</param>
    /// <param name="hasEndFace">True if nothing is connected to the end, so that it needs a surface.</param>
    static void AddStrokePiece(MeshBuilder mesh, in StrokePiece piece, float depth, bool hasStartFace, bool hasEndFace)
    {
        mesh.AddQuad(
            mesh.AddVertex(new Vector3(piece.StartLeft, depth), Vector3.UnitZ),
            mesh.AddVertex(new Vector3(piece.StartRight, depth), Vector3.UnitZ),
            mesh.AddVertex(new Vector3(piece.EndRight, depth), Vector3.UnitZ),
            mesh.AddVertex(new Vector3(piece.EndLeft, depth), Vector3.UnitZ));
        if (mesh.IsSimplified)
            return;

        if (hasStartFace)
            AddSideFace(mesh, piece.StartLeft, piece.StartRight, depth);
        AddSideFace(mesh, piece.StartRight, piece.EndRight, depth);
        if (hasEndFace)
            AddSideFace(mesh, piece.EndRight, piece.EndLeft, depth);
        AddSideFace(mesh, piece.EndLeft, piece.StartLeft, depth);
    }

    /// <summary>Adds the surface between one edge of the front and the back.</summary>
    static void AddSideFace(MeshBuilder mesh, Vector2 from, Vector2 to, float depth)
    {
        var normal = new Vector3(to.Y - from.Y, from.X - to.X, 0);
        mesh.AddQuad(
            mesh.AddVertex(new Vector3(from, 0), normal), mesh.AddVertex(new Vector3(to, 0), normal),
            mesh.AddVertex(new Vector3(to, depth), normal), mesh.AddVertex(new Vector3(from, depth), normal));
    }

    /// <summary>The corners of a straight piece of a stroke, as seen in the direction of the line.</summary>
    readonly record struct StrokePiece(Vector2 StartLeft, Vector2 StartRight, Vector2 EndRight, Vector2 EndLeft);
}
