namespace Engine;

/// <summary>Raised capital letters, digits and signs, made of straight strokes. The text stands centred on its origin and faces the z axis.</summary>
readonly record struct TextShape(string Text, float Height)
{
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

    public void AddTo(MeshBuilder mesh)
    {
        var unit = Height / (GridHeight + StrokeWidth);
        var at = -GetWidth() / 2;
        foreach (var sign in Text)
        {
            if (!letters.TryGetValue(char.ToUpperInvariant(sign), out var lines))
            {
                at += SpaceWidth + LetterGap;
                continue;
            }

            var (left, right) = GetHorizontalExtent(lines);
            foreach (var line in lines.Split(','))
                AddLine(mesh, line, at - left, unit);
            at += right - left + LetterGap;
        }
    }

    float GetWidth()
    {
        var width = -LetterGap;
        foreach (var sign in Text)
            width += letters.TryGetValue(char.ToUpperInvariant(sign), out var lines)
                ? GetHorizontalExtent(lines).Right - GetHorizontalExtent(lines).Left + LetterGap
                : SpaceWidth + LetterGap;
        return width;
    }

    static (float Left, float Right) GetHorizontalExtent(string lines)
    {
        var left = 4;
        var right = 0;
        for (var index = 0; index < lines.Length; index += 3)
            (left, right) = (Math.Min(left, lines[index] - '0'), Math.Max(right, lines[index] - '0'));
        return (left, right);
    }

    /// <summary>Adds a bar of even thickness along a line, with mitred bends.</summary>
    static void AddLine(MeshBuilder mesh, string line, float shift, float unit)
    {
        Span<Vector2> points = stackalloc Vector2[(line.Length + 1) / 3];
        for (var index = 0; index < points.Length; index++)
            points[index] = new Vector2(line[index * 3] - '0' + shift, line[index * 3 + 1] - '0' + StrokeWidth / 2);
        var isRing = points.Length > 2 && points[0] == points[^1];
        var first = GetDirection(points, 0);
        var last = GetDirection(points, points.Length - 2);
        if (!isRing)
        {
            points[0] = points[0] - first * (StrokeWidth / 2);
            points[^1] = points[^1] + last * (StrokeWidth / 2);
        }

        Span<Vector2> sides = stackalloc Vector2[points.Length];
        for (var index = 0; index < points.Length; index++)
        {
            var before = index > 0 ? GetDirection(points, index - 1) : isRing ? last : first;
            var after = index + 1 < points.Length ? GetDirection(points, index) : isRing ? first : last;
            var middle = Vector2.Normalize(before + after);
            sides[index] = new Vector2(middle.Y, -middle.X) * (StrokeWidth / 2 / MathF.Max(0.5f, Vector2.Dot(middle, after)));
        }

        var depth = mesh.IsSimplified ? unit * 0.4f : unit;
        for (var index = 0; index + 1 < points.Length; index++)
            AddStrokePiece(mesh, [(points[index] - sides[index]) * unit, (points[index] + sides[index]) * unit,
                (points[index + 1] + sides[index + 1]) * unit, (points[index + 1] - sides[index + 1]) * unit], depth,
                startsHere: !isRing && index == 0, endsHere: !isRing && index + 2 == points.Length);
    }

    static Vector2 GetDirection(ReadOnlySpan<Vector2> points, int index) =>
        points[index] == points[index + 1] ? Vector2.UnitY : Vector2.Normalize(points[index + 1] - points[index]);

    static void AddStrokePiece(MeshBuilder mesh, ReadOnlySpan<Vector2> corners, float depth, bool startsHere, bool endsHere)
    {
        mesh.AddQuad(mesh.AddVertex(new Vector3(corners[0], depth), Vector3.UnitZ), mesh.AddVertex(new Vector3(corners[1], depth), Vector3.UnitZ),
            mesh.AddVertex(new Vector3(corners[2], depth), Vector3.UnitZ), mesh.AddVertex(new Vector3(corners[3], depth), Vector3.UnitZ));
        if (mesh.IsSimplified)
            return;

        for (var side = 0; side < 4; side++)
        {
            if (side == 0 && !startsHere || side == 2 && !endsHere)
                continue;
            var a = corners[side];
            var b = corners[(side + 1) % 4];
            var normal = new Vector3(b.Y - a.Y, a.X - b.X, 0);
            mesh.AddQuad(mesh.AddVertex(new Vector3(a, 0), normal), mesh.AddVertex(new Vector3(b, 0), normal),
                mesh.AddVertex(new Vector3(b, depth), normal), mesh.AddVertex(new Vector3(a, depth), normal));
        }
    }
}
