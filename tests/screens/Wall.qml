import Kit

Stage { Portrait { figure: "Knight"; size: 400 } }
